#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/hud/aram/ARAMInfos.h"

class HUDGameUI;
class PCController;

/// One hero's kills in a fight between teams, and the banners and voices that announce them.
///
/// It counts two things. The streak is the kills since the hero's own last death, and is announced from the third on. A
/// multiple kill is different heroes, each brought down within ten seconds of the one before.
class ARAM_Kill_Info : public Object {
public:
    static constexpr double twoKillTime = 10;

    /// `allys` may hold the hero itself.
    ARAM_Kill_Info(const ActorList& allys, const Ref<PCController>& ctrl, CampType type, const Ref<HUDGameUI>& GameUI,
                   std::string Name, int enemyCount);

    void AddKill(const Ref<PCController>& other);
    void Dead();
    void ShowDestroyTowerInfo() const;
    /// Notes the kill, and answers with how many make up the multiple kill now.
    int GetOnTimeKillCount(const Ref<PCController>& kill);
    void KillOne(const Ref<PCController>& other) const;
    void ShowKillInfo(int killCount) const;
    /// False for a hero without team-mates.
    bool isAllyAllDeaded() const;
    bool isMainPC() const;
    /// `camp` is the side that has done the deed.
    static void PlaySound(ARAMInfos infos, CampType camp, bool isMainPC);

    int KillCount = 0, twoKillCount = 0;
    std::string ctrlName;

private:
    Ref<PCController> m_ctrl;
    CampType m_camp;
    Ref<HUDGameUI> gameUI;
    ActorList Allys;
    List<Ref<PCController>> onTimeKillList;
    /// On the battle clock.
    double twoKillTimer;
    int enemyCount;
};
