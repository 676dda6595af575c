#pragma once
#include "game/foundation/Engine.h"

/// Gives a part of a rune stone, or of its effects, the colour of the side that leads.
class MineColorControl : public Component {
public:
    /// `Red` at 0, `White` in the middle, `Blue` at 1.
    void ColorControl(float displayRate);

    Color Blue{0, 0, 1, 1}, White{1, 1, 1, 1}, Red{1, 0, 0, 1};

private:
    static const Type description;

    virtual void SetColor(Color color) = 0;
};

/// For the mesh on its object.
class MineColorControlM : public MineColorControl {
    static const Type description;

    void SetColor(Color color) override;
};

/// For the particles that its object emits.
class MineColorControlP : public MineColorControl {
    static const Type description;

    void SetColor(Color color) override;
};
