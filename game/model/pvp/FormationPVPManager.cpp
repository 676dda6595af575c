#include "game/model/pvp/FormationPVPManager.h"

#include "game/model/ModelRequest.h"
#include "game/session/ServerClock.h"

FormationGift::FormationGift(const CJsonValue& entry)
    : index(entry.Get<int>("Index")), type(entry.Get<int>("Type")), level(entry.Get<int>("Level")),
      isopen(entry.Get<int>("IsOpen")), opentime(ServerClock::ServerTimeIn(entry.Get<double>("OpenTime"))) {}

void FormationPVPManager::LoadFormation(const Completion& done) {
    ModelRequest::Loader("arena/loadformationpvp").Send(this, &FormationPVPManager::Read, done);
}

bool FormationPVPManager::CheckHint() const {
    return std::ranges::any_of(GiftInforList, [](const auto& box) {
        return box.value->isopen == FormationGift::unlocking && box.value->opentime <= ServerClock::ServerTime();
    });
}

void FormationPVPManager::AddFormationAttr(AttributeMap& attributes) const {
    for (const auto& [attribute, bonus] : adddict) attributes[attribute] += bonus;
}

void FormationPVPManager::Read(const CJsonValue& reply) {
    GiftInforList.clear();
    for (const Ref<FormationGift>& box : reply.Records<FormationGift>("Gift")) GiftInforList[box->index] = box;
    Score = reply.Child("PVP").Get("Score", Score);
    Group = reply.Child("PVP").Get("Group", Group);
}

FormationGift::FormationGift(int index)
    : index(index), type(0), level(0), isopen(locked), opentime(ServerClock::ServerTime()) {}

void FormationPVPManager::AddFormationGift(int index, int kind, int group) {
    Ref<FormationGift>& gift = GiftInforList[index];
    if (!gift) gift = make<FormationGift>(index);
    gift->type = kind;
    gift->level = group;
    gift->isopen = FormationGift::locked;
}
