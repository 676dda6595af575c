#pragma once
#include "game/foundation/Engine.h"

/// How far the player has come with a soul or a stage of souls.
enum class eSoulType { eUnknown, eUnReach, eOpened, eFinished };

/// An attribute that clearing a level awakens: a row of "DragonSoul_Level_Set". A missing row leaves it empty.
class DragonSoulData : public Object {
public:
    DragonSoulData() = default;
    explicit DragonSoulData(int id);

    int m_iID = 0;
    int m_iLevelID = 0;
    int m_iAttrID = 0;
    int m_iAttrValue = 0;
    std::string m_sLevelName, m_sDescription; ///< in the player's language
    int m_iVersion = 0;
    eSoulType m_Type = eSoulType::eUnknown;
};

/// A group of souls: a row of "DragonSoul_Stage". A missing row leaves it empty.
class DragonSoulStage : public Object {
public:
    DragonSoulStage() = default;
    explicit DragonSoulStage(int id);

    int m_iStageID = 0;
    std::string m_sHeroTextureID;
    std::string m_sStageTip; ///< in the player's language
    int m_iVersion = 0;
    Dictionary<int, Ref<DragonSoulData>> m_dictSoulData; ///< the screen fills it
    eSoulType m_eStage = eSoulType::eUnknown;
};
