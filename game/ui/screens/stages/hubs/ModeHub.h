#pragma once
#include "game/data/VersionControl.h"
#include "game/model/HintTypes.h"
#include "game/ui/framework/CUIWindowView.h"

#include <span>

class UIBattleTip;

/// A menu of modes: a row of cards that scrolls sideways, and below it icons that tell, while they are held, what the
/// modes reward. A hub says what its cards need, and what each does.
class ModeHub : public CUIWindowView {
public:
    /// What a card needs to be shown, and to be unlocked: a row of the table "system_open_level", and perhaps a guild.
    struct Card {
        VersionControl featureSwitch;
        const char* feature;
        bool needsGuild = false;
    };

    void Initialize() override;
    /// Its red dot in the lobby counts as seen.
    bool OnUndo() override;
    bool IsButtonActive(int index) override;
    bool IsButtonOpen(int index) override;
    void ButtonError(int index) override;

    List<Ref<Picture>> rewardIconTexture;

protected:
    struct Layout {
        const char* name; ///< as the tutorial knows it
        std::span<const Card> cards;
        int firstRewardIcon; ///< the row of the table "ArenaRewardIcon"
        HintType hint;
        const char* hintMarker;
    };
    virtual Layout GetLayout() const = 0;
    /// What a player without a guild is told by a card that needs one.
    virtual std::string GuildlessMessage() const = 0;

    void SpringToCard(int index);
    /// For a card whose lesson goes on only when the server has answered.
    void AdvanceLesson(int index);

private:
    static const Type description;

    void SetRewardIcon();
    void CloseTip();
    void whenDisabled() override;

    Ref<UIBattleTip> _CUIWindow;
};
