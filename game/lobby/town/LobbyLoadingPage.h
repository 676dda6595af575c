#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Drives the page that covers the town while it is built: its hint, and its slider or else its first filled sprite.
/// The template may lack any of these.
class LobbyLoadingPage : public Component {
public:
    /// These answer nothing when the template is missing. The first draws one of the town's two pictures.
    static Ref<LobbyLoadingPage> CreateNewUILoading(SceneObject& parent);
    static Ref<LobbyLoadingPage> CreateUILoading(SceneObject& parent,
                                                 std::string_view path = "UILocal/Prefabs/LobbyUILoading");

    static std::string GetRandomHint();
    void GetLoadingHint();
    /// One more step of the loading is done.
    void PlusBarAmount();

private:
    static const Type description;

    void whenCreated() override;

    Ref<Slider> LobbyUILoadingSlider;
    Ref<Sprite> LobbyUILoadingBar;
    Ref<Label> loadingHint;
    int LobbyUILoadingBarAmountCount = 0;
};

/// Writes the names of the three heroes on a loading page's picture, into the labels called "Name".
class LobbyLoading : public Component {
public:
    List<int> PlayerList;

private:
    static const Type description;

    void whenStarted() override;
    void GetHeroNames();
};
