#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/pages/TeamLoadingScreen.h"

class GuildCrest;
class Hero;
namespace engine {
class ClipPlayer;
}

/// A fighter on the lanes' loading page.
class UIBlock_ARAM_Hero : public Component {
public:
    /// Whose hero it is.
    struct Owner {
        std::string name, guildName, guildIcon, guildFrame;
        /// The story's opponent, who has no numbers to show and nothing to load.
        bool isComputer = false;
    };

    /// Without a hero the card is hidden.
    void SetHero(const Ref<Hero>& hero, const Owner& owner, bool isNewAram);
    void SetLoading(int percent);

    Ref<SceneObject> charpanel;
    Ref<Sprite> Sp_HeroFrame1, Sp_HeroStar;
    Ref<Label> Lb_HeroName, Lb_HeroLevel, Lb_PlayerName, Lb_GuildName, Lb_loading;
    Ref<GuildCrest> Crest;

private:
    static const Type description;

    Ref<SceneObject> portrait;
};

/// Shows both teams of a lane battle: first in the lobby, as they come in, and then while the battle loads. The own
/// cards tell the real progress, and the enemy's one that is made up and runs a little ahead.
class UIAram_loading : public TeamLoadingScreen {
public:
    /// In the lobby.
    void Begin(bool isNewAram, const Action& onFinish);
    void StartLoading(bool isNewAram) override;
    void onLoadProgress(int progress, int count) override;

    Ref<ClipPlayer> ani;
    Ref<SceneObject> m_sfxVs;
    List<Ref<UIBlock_ARAM_Hero>> Ours, Theirs;

private:
    static const Type description;

    void update() override;
    void FillCards(bool isNewAram);
    Routine ComeIn(Action onFinish);
    void onFakeProgress(int target);

    bool startloading = false;
    int frames = 0;
    /// How far the made-up progress has come, and what it has made of each enemy's.
    int nowbar = 0;
    List<int> charbar;
};
