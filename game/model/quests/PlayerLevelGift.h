#pragma once
#include "game/model/quests/LevelGift.h"

/// The gift packs that the server has in store for the player. The record decides when one appears, tells the server so
/// that its time begins to run, and answers what the lobby and the store ask about them.
class PlayerLevelGift : public Record {
public:
    /// The catalogue must have been loaded.
    void GetGiftQuest(const Completion& onLoaded);
    /// Tells the server that a pack has appeared. If this is lost, the server notices at the next login or purchase.
    static void AddLevelGiftRecord(const Completion& onLoaded, int Index);
    static void AddGiftRecord(int Index) { AddLevelGiftRecord({}, Index); }

    void AddRecord(QuestType type, int param, int value);
    /// Raises progress to the player's present state, lets packs appear, and ends those that are sold out.
    void RefreshValue();
    /// Marks the packs whose condition is met as having appeared, without telling the server.
    void CheckAppearValue();

    bool IsNowCanBuy() const;
    /// Some pack hasn't ended, whether or not it has appeared.
    bool IsShowSpecialGiftBtn() const;
    /// Chooses the cheapest pack that can be bought as `popItemIndex`.
    void ChechPopItemIndex();
    static bool IsShowGiftToday();
    static void SetShowGiftToday();
    /// Opens the window of the limited gifts. This is a seam, joined in ui/seams.
    static void OnSGiftBtn();

    Dictionary<int, Ref<LevelGift>> LevelGiftRecord;
    int buyIndex = 0;            ///< the pack that the gift window is to show
    int popItemIndex = 0;        ///< 0 for none
    bool isShowHint = false;     ///< lights the badges of the store and the special gift
    bool isBuying = false;       ///< a pack has been bought
    List<Ref<Item>> buyItemList; ///< what the last purchase for gems or coins has brought

private:
    void Read(const CJsonValue& reply);
};
