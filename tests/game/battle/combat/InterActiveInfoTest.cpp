#include "game/battle/combat/InterActiveInfo.h"

#include "tests/support/EngineTest.h"

namespace {

TEST(InterActiveInfoTest, TravelsInShortKeysWithoutItsZeros) {
    EXPECT_EQ(toJson(InterActiveInfo().ToData()), R"({"fHS":60,"eDT":0})");

    InterActiveInfo hit{.m_Type = InterActType::HIT, .m_AnimationID = AnimationID::HIT_MOVE, .m_iDamage = INT32_MAX};
    hit.m_iHealHP = 1, hit.m_iHealSP = 2, hit.m_iHealUC = 3, hit.m_iResist = 9;
    hit.m_fDistance = 0.1f, hit.m_vForward = {1, 0, -2.5f};
    hit.m_sHitSFXName = "spark", hit.m_sHitSound = "thud";
    hit.m_eDamageType = EDamageType::Magic;
    hit.m_bCritical = hit.m_bShowDamageBoard = hit.m_bShowResistDamageStr = true;
    const std::string sent = toJson(hit.ToData());
    EXPECT_EQ(sent, R"({"T":1,"AniID":-2,"iD":2147483647,"iHH":1,"iHS":2,"iHU":3,"fD":0.1,"fHS":60,)"
                    R"("vF":{"x":1,"y":0,"z":-2.5},"fHSN":"spark","fHSd":"thud","eDT":2,"bC":1,"bSDB":1,"bSRD":1})");
    EXPECT_EQ(toJson(InterActiveInfo::GetData(parseJson(sent)->map()).value().ToData()), sent);
}

TEST(InterActiveInfoTest, WhatIsMissingReadsAsZeroAndWhatIsSenselessIsRefused) {
    const InterActiveInfo read = InterActiveInfo::GetData({{"bC", 0}, {"iD", "12"}}).value();
    EXPECT_EQ(read.m_AnimationID, AnimationID::WAIT);
    EXPECT_EQ(read.m_fHitbackSpeed, 0);
    EXPECT_EQ(read.m_iDamage, 12);
    EXPECT_TRUE(read.m_bCritical);

    for (const char* form :
         {R"({"T":4})", R"({"AniID":39})", R"({"AniID":-4})", R"({"iD":"x"})", R"({"iD":1.5})", R"({"iD":2147483648})",
          R"({"fD":1e99})", R"({"fHS":"NaN"})", R"({"vF":{"x":1}})", R"({"eDT":3})"})
        EXPECT_FALSE(InterActiveInfo::GetData(parseJson(form)->map())) << form;
}

} // namespace
