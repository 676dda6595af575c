#include "game/data/CommonData.h"

#include "engine/assets/Resources.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/TableLoading.h"
#include "game/data/bsc/BscDataParser.h"

namespace {

TableLoading::Pace PaceOf(bool async) { return async ? TableLoading::Pace::oneAFrame : TableLoading::Pace::atOnce; }

} // namespace

CommonData::CommonData() : _bscData(make<BscDataParser>()), m_loading(make<TableLoading>(*this)) {}

CommonData* CommonData::Instance() {
    static CommonData* const _instance = new CommonData;
    return _instance;
}

BscDataParser& CommonData::BscData() const { return *_bscData; }

void CommonData::LoadLocalTables() {
    logInfo("ABCommonData::LoadDataFromResource");
    for (GUtTable* table : DefaultResourceTables()) {
        if (const Ref<TextAsset> asset = ReadAssetFile::Load<TextAsset>(table->ResourcePath())) {
            table->Reset();
            table->SetTextAsset(asset->text);
        } else {
            logError("Failed to load table ", table->ResourcePath());
        }
    }
    Resources::unloadUnused();
    _resourceDataLoaded = true;
    OnLoadTableFinish.callIfSet();
}

void CommonData::LoadDataFromCache(bool async) {
    m_loading->Cancel();
    m_loading->StartLoadTable(PaceOf(async));
    m_loading->StartLoadBSC(PaceOf(async), nullptr);
}

void CommonData::LoadBSC(Action onLoaded) { m_loading->StartLoadBSC(TableLoading::Pace::atOnce, std::move(onLoaded)); }

void CommonData::LoadBSCAsync(Action onLoaded) {
    m_loading->StartLoadBSC(TableLoading::Pace::oneAFrame, std::move(onLoaded));
}

void CommonData::ResetAssetBundleTables() {
    m_loading->Cancel();
    for (GUtTable* table : DefaultAssetBundleTables()) table->Reset();
    _bscData->ClearAll();
    _cachedDataLoaded = _bscdataloaded = false;
}

void CommonData::MakeAssociation(Action onFinish, bool async) {
    m_loading->MakeAssociation(PaceOf(async), std::move(onFinish));
}

void CommonData::CheckCommonDataReady() {
    if (CachedTableLoaded()) logInfo("CommonData is Ready.");
    if (_cachedDataLoaded && (_bscdataloaded || m_loading->HasBscFailed())) OnLoadTableFinish.callIfSet();
}
