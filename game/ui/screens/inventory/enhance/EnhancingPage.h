#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/model/items/Enhancement.h"

class FastEnchanceLog;
class ItemSlot;
class UIEnchanceAdd;

/// The coins, tickets and gems of a price or of an attempt. Those that are 0 are left out.
class EnhancePriceTag : public Component {
public:
    void Show(std::int64_t coins, int tickets, int gems);

    /// Each is the label below its icon.
    Ref<Label> m_Coins, m_Tickets, m_Gems;

private:
    static const Type description;
};

/// The workshop's page that raises a piece's enhance level: the aids to choose, the three kinds of attempt with their
/// prices, and what the next level brings.
class EnhancingPage : public Component {
public:
    void Refresh();
    /// Chooses that hammer, or none when it is the chosen one.
    void UseHammer(const Enhancement::Hammer& hammer);
    /// Checks level and price, with the fitting prompt, and sends the request.
    void Enhance(Enhancement::Kind kind);
    /// Ends a running replay at once.
    void SkipFastEnchance();

    Ref<SceneObject> m_PointObj, FullMark;
    /// The chance and the kinds of attempt, and what stands in their place once the piece can't rise.
    Ref<SceneObject> Attempts, AtTop;
    Ref<Sprite> m_PointBar;
    Ref<Label> AttrPreview, m_PointText, rateLabel, m_TicketAmount, m_FastCount;
    Ref<Toggle> m_UseTicket, m_UseGem;
    List<Ref<ItemSlot>> Hammers;
    Ref<EnhancePriceTag> NormalPrice, FastPrice;
    Ref<SceneObject> MasterGems;
    Ref<ItemSlot> MasterTicket;
    Ref<Button> m_NormalButton, m_FastButton, m_MasterButton;
    Ref<FastEnchanceLog> m_FastLog;

    /// Its window, which sets it.
    Ref<UIEnchanceAdd> Workshop;

private:
    static const Type description;

    void whenCreated() override;

    /// Draws the page for a piece, which during a replay is an earlier state of the workshop's.
    void _Refresh(const Ref<Item>& piece);
    void _SetBar(int exp, int fullExp);
    void _SetCost(const Enhancement& shown);
    void CheckRate(int percent);
    void CheckHammer();
    void OnAidToggled(const Toggle& changed);

    bool CheckHeroLevel() const;
    bool CheckCost(Enhancement::Kind kind);
    void SendIfShown(Enhancement::Kind kind);
    Routine SendOne(Enhancement::Kind kind);
    Routine FastEnchance();
    void ShowAfterAttempt(const EnchanceCost& attempt);
    void EndOfShow();
    /// The workshop is `Connecting` until the request has ended. After a refusal `m_listLog` is empty.
    void _Send(Enhancement::Kind kind, float overlayDelaySeconds);
    bool HasSucceeded() const { return std::ranges::any_of(m_listLog, &EnchanceCost::IsSuccess); }

    Enhancement order;
    List<EnchanceCost> m_listLog; ///< of the last request
    int m_iOldPower = 0;          ///< the wearer's, before it
};
