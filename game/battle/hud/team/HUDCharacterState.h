#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/characters/actors/ActorTypes.h"

class HUDCharacter;
class HUDCharacterPIC;
namespace engine {
class Renderer;
class Texture;
enum class Pivot;
} // namespace engine

/// A column of portraits. The HUD has two: the player's team, and one for the opposing heroes and the mercenaries.
///
/// The portraits stay where they are. The first of the player's is the large one and always shows the hero who is
/// being steered, so a switch swaps what two portraits show. An index without a portrait is ignored.
class HUDCharacterState : public Component {
public:
    // Filling it

    /// The player's team. A tap on a portrait calls the handler with its index.
    void Init(const ActorList& team, const Callback<bool(int)>& changePC);
    /// The opposing heroes, mirrored and not to be tapped; with `disable` they aren't even shown.
    void PVPInit(bool disable);
    /// The mercenaries, after what is there.
    void FriendInit(const Callback<bool(int)>& changeAI);
    void DestroyHUDCharacters();
    /// These two pass over the first portrait.
    void RefreshLabelRotation();
    void InstantiateEnterDisplay(const Ref<SceneObject>& source);

    // Switching heroes

    /// The hero who was at that index is now the first of the team.
    void ChangePC(int index, bool hideCharacterPIC);
    /// Without a cooldown or a cut-in.
    void ChangePCAtInit(int index1, int index2);
    void ProcessPCIn(bool hideCharacterPIC);
    bool CanChangePC(int index) const;
    void MercenaryOut(int index, bool stillCanReset);

    // One portrait

    /// Nothing when there is none.
    Ref<HUDCharacter> PortraitAt(int index) const;
    int GetCharacterIndex(const Ref<HUDCharacter>& portrait) const { return character.indexOf(portrait); }
    int GetPCHPAmount(int index) const;
    int GetPCMPAmount(int index) const;
    int GetPCUCAmount(int index) const;
    Ref<Texture> GetTexture(int index) const;
    void SetHPBar(int index, float fillAmount);
    void SetMPBar(int index, float fillAmount);
    void SetUCBar(int index, float fillAmount);
    void SetHPBarLabel(int index, int amount, int maxAmount);
    void SetMPBarLabel(int index, int amount, int maxAmount);
    void SetUCBarLabel(int index, int amount, int maxAmount);
    void SetAILabel(int index, std::string_view text, Color color);
    void ToggleAllFlameEffect(int index, bool yes);
    void ToggleFullEffect(int index, bool yes);
    void TogglePlusEffect(int index, bool yes);
    void SetDead(int index, bool yes);
    void ResetDeadTime(int index);
    void EnterDisplay(int index, bool value);
    void ChangePlayerButtonColor(int index, bool yes);
    void ChangePlayerButtonEnable(int index, bool yes);

    // The whole panel

    void SetPanelEnable(bool yes);
    void SetGamePadAlpha(float alpha);

    List<Ref<HUDCharacter>> character;
    Ref<engine::Panel> Panel;
    Ref<SceneObject> mainTemplate, memberTemplate, cutInTemplate;
    Callback<bool(int)> _ChangeMethod;

private:
    static const Type description;

    void whenCreated() override;
    /// Keeps the panel at that point of the screen, also when the window changes.
    void Pin(Pivot side, Vec2 offset);
    HUDCharacter& AddPortrait(const Ref<SceneObject>& source, bool isMercenary);
    void SwapPortraits(int index1, int index2);
    template<class... P, class... A> void Tell(int index, void (HUDCharacter::*operation)(P...), A... arguments);

    Ref<HUDCharacterPIC> cmpCharacterPIC;
    /// Particles and meshes among the portraits, which no panel hides or fades.
    List<Ref<Renderer>> effects;
};
