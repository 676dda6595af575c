#include "game/model/player/growth/GrowingStamp.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"
#include "game/worth/Attributes.h"

DESCRIBE(GrowingStamp, id, level, FinishTime)

GrowingStamp::GrowingStamp(const ValueMap& dict) {
    const auto stamp = CJsonValue::CreateFromObject(dict);
    id = stamp.Get<int>("buildID");
    level = stamp.Get<int>("level");
    FinishTime = ServerClock::ToUtcTime(stamp.Get<double>("finishTimeStamp"));
}

bool GrowingStamp::IsFinish() const { return ServerClock::ServerUtcTime() >= FinishTime; }

std::string GrowingStamp::getName() const {
    return GrowingStampRecord::IsBuild(id) ? Translations::text(concat("UI24000", id)) : "";
}

std::string GrowingStamp::getAttrString() const {
    std::string text;
    for (const auto& [attribute, value] : ThePlayer().growingStampRecord->attributeDict().valueOr(id))
        if (value >= 1)
            text += concat("[FFE300]", TheTables().ItemAttrToString(attribute), "[FFFFFF] ",
                           AttributeNumberText(value * 0.01f), "\n");
    return text;
}
