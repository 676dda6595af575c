#include "game/ui/screens/rankings/PlayerPlate.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/guild/GuildManager.h"
#include "game/ui/framework/items/HeadIcon.h"

DESCRIBE(PlayerPlate, Head, Name, Level)

void PlayerPlate::Show(const std::string& name, int level, std::string_view icon) {
    const int heroID = parseInt(icon).value_or(0);
    ShowWithPicture(name, level, heroID == 0 ? "" : TheTables().HeroIDtoIcon(heroID));
}

void PlayerPlate::ShowWithPicture(const std::string& name, int level, std::string_view picture) {
    Head->object().setActive(!picture.empty());
    if (!picture.empty()) Head->Init(picture);
    Name->setText(name);
    Level->setText(level == 0 ? "" : concat(level));
}

void PlayerPlate::ShowMember(std::int64_t accountID) {
    const GuildManager& guild = TheGuild();
    Show(guild.FindMemberName(accountID), guild.FindmemberLevel(accountID), guild.FindmemberIcon(accountID));
}
