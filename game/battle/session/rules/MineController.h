#pragma once
#include "game/battle/characters/actors/IController.h"
#include "game/foundation/text/RandomString.h"

class MineColorControl;
struct CharCreateData;

/// A rune stone of a mine. It belongs to no side and can't be broken: a blow on it gains occupation for the striker.
class MineController : public IController {
public:
    /// `rate` is the occupation that as much damage as its health gains.
    void Init(const CharCreateData& data, int rate);

    Ref<CharacterAttribute> CharAttr() override;
    Ref<CollisionShape> Shape() override { return _Shape; }
    Vec3 FindTargetPosition(IController& seeker) override;
    Vec3 TargetPosition(IController& seeker) override;
    Grid* GetPathFindNearsetGrid(const Grid* start) override;
    bool InterAct(InterActiveInfo& info) override;

    /// Takes the colour of the bar: red at 0, white in the middle, blue at 1.
    void ColorControl(float rate);
    void ShowRuneRed() { ShowSFX("rune_red"); }
    void ShowRuneBlue() { ShowSFX("rune_blue"); }

private:
    static const Type description;

    /// Nothing when the effect can't be had.
    Ref<SceneObject> AttachEffect(std::string_view fileName, std::string_view folder);
    void ShowHitSFX();
    void ShowSFX(std::string_view fileName);

    int conversionRate = 0;
    float displayRate = 0.5f;
    Ref<CollisionShape> _Shape;
    List<Ref<MineColorControl>> mineColorControls;
    RandomString DeadSound, HitSound;
};
