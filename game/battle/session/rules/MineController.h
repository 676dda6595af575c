#pragma once
#include "game/battle/characters/actors/IController.h"

struct CharCreateData;

/// The rune stone of a mine, which both sides strike to gain its occupation.
// Unfinished: it only has its numbers. Without the mine's rules there is nothing to gain, so it takes no hit.
class MineController : public IController {
public:
    void Init(const CharCreateData& data, int rate);
    Ref<CharacterAttribute> CharAttr() override;
    bool InterAct(InterActiveInfo&) override { return false; }

    int conversionRate = 0;

private:
    static const Type description;
};
