#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// A notice of what some player has got or done. The server sends a few numbers, and the client words them.
struct PlayerMarquee {
    /// The values of `m_iSystemID` with a wording of their own. Any other reads "… obtained …".
    enum class Kind {
        None = 0,
        MadeUp = 2,
        Wish = 7,
        Battle = 8,
        GiftPack = 9,
        Chest = 10,
        Relic = 11,
        Arena = 12,
        Mine = 13,
        Forged = 16,
        War = 19,
        Fortune = 20
    };

    /// Nothing for an entry that lacks a member, or the ":" between the two names or items of its kind.
    static std::optional<PlayerMarquee> Read(const CJsonValue& entry);

    /// Empty for the kinds that aren't shown.
    std::string Content() const;

    int m_iIndex = 0;
    std::string m_sName; ///< for `Arena`, "player:opponent"
    int m_iHeroID = 0;
    std::string m_sItemID; ///< for `Forged`, "before:after"
    Kind m_iSystemID = Kind::None;
    int m_iTypeID = 0; ///< by kind: a row, a rank, a text's number or an amount

private:
    std::string Reward() const;
    std::string Sentence(std::string_view key, std::string_view reward, std::string_view place = {}) const;
    std::string ArenaSentence() const;
    std::string ForgedSentence() const;
};
