#pragma once
#include "game/foundation/Engine.h"

class PCController;

/// The heroes who wait to come back to life, in the modes in which they do.
class ResumeManager : public Component {
public:
    /// The time is the battle clock's.
    void Add(const Ref<PCController>& hero, double resumeTime);
    /// Revives a waiting hero ahead of its time.
    void Resume(const Ref<PCController>& hero);

private:
    static const Type description;

    void update() override;
    void Resume_(int index);

    List<Ref<PCController>> pCtrls;
    List<double> resumeTimes;
};
