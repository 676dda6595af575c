#pragma once
#include "game/ui/screens/stages/hubs/ModeHub.h"

class CJsonValue;

/// The menu of the modes against monsters.
class UIAdventure : public ModeHub {
public:
    enum ButtonIndex { ARAMStory, EXP, MONEY, GEM, CRUSADE, RAID, WORLDBOSS, RUNE, ENDLESS, FETTER, CAMPAIGN };
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UIAdventure";

    void SpringWindow(ButtonIndex eIndex) { SpringToCard(eIndex); }
    void ShowCave(int stageID);

    void ButtonEvent(int index) override;
    bool IsNewGuideButton(int index) override { return index != ENDLESS; }

private:
    static const Type description;

    Layout GetLayout() const override;
    std::string GuildlessMessage() const override;

    void OpenEndless(const CJsonValue& reply);
};
