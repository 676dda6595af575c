#pragma once
#include "game/foundation/Engine.h"

/// Hands the value of a kind of state to the listeners of that kind. No kind has a value yet.
class StaterManager : public Component {
public:
    class StaterComponent : public Object {
    public:
        virtual int StaterType() const = 0;
        virtual bool CheckState(int type) const = 0;
        virtual void SetValue(const std::string& value) = 0;
    };

    static Ref<StaterManager> Instance() { return m_instance; }
    static void SetInstance(const Ref<StaterManager>& instance) { m_instance = instance; }

    void initialize() { components.clear(); }
    /// The listener gets its value at once.
    void RegisterComponents(const Ref<StaterComponent>& component);
    void RemoveComponents(const Ref<StaterComponent>& component) { components.remove(component); }
    void SetTypeStaterValue(int type);

private:
    static const Type description;

    static std::string GetTypevalue_(int /*type*/) { return {}; }

    static inline Ref<StaterManager> m_instance;
    List<Ref<StaterComponent>> components;
};
