/*
 * Fills souls and their stages from their table rows, with text keys translated on the way. The
 * texts are looked up once, at construction, so an object keeps the language it was made in.
 */
#include "game/data/rows/DragonSoul.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"

DragonSoulData::DragonSoulData(int id) {
    const TableRow row = TheTables().mDragonSoulLevelTable.Row(id);
    // Leaves `m_iID` at 0, which tells a missing row apart.
    if (!row) return;
    m_iID = id;
    m_iLevelID = row.Get("LevelID", 0);
    m_iAttrID = row.Get("AttrID", 0);
    m_iAttrValue = row.Get("AttrValue", 0);
    m_sLevelName = Translations::text(row.Get("LevelNameID", ""));
    m_sDescription = Translations::text(row.Get("DescriptionID", ""));
    m_iVersion = row.Get("Version", 0);
}

DragonSoulStage::DragonSoulStage(int id) {
    const TableRow row = TheTables().mDragonSoulStageTable.Row(id);
    if (!row) return;
    m_iStageID = id;
    m_sHeroTextureID = row.Get("FigureName", "");
    m_sStageTip = Translations::text(row.Get("StageTip", ""));
    m_iVersion = row.Get("Version", 0);
}
