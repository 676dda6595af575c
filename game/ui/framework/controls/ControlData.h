#pragma once
#include "game/foundation/Engine.h"

/// The sprites of a button's four states.
struct UIButtonSkin {
    std::string normalSprite, hoverSprite, pressedSprite, disabledSprite;
};

/// Tells which filter a tab stands for.
class UIFilterTag : public Component {
public:
    int GetTageIndex() const { return m_index; }

    int m_index = 0;

private:
    static const Type description;
};

/// Something that a control can ask for what it shows.
class IDataProvider {
public:
    virtual ValueList getData(const ValueList& parameters) = 0;

protected:
    ~IDataProvider() = default;
};

/// Base of the components that do so.
class UIDataProvider : public Component, public IDataProvider {
public:
    ValueList getData(const ValueList& /*parameters*/) override { return {}; }

private:
    static const Type description;
};
