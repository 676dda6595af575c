#pragma once
#include "game/foundation/Engine.h"
#include "game/rules/NoticeKind.h"

class CJsonValue;

/// A notice of what some player has got or done. The server sends a few numbers, and the client words them.
struct PlayerMarquee {
    using Kind = NoticeKind;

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
