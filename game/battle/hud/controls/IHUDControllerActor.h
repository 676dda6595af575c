#pragma once

/// Who carries out what the player has pressed: the HUD's hub.
class IHUDControllerActor {
public:
    virtual void OnHCButton1() = 0; ///< attack
    virtual void OnHCButton2() = 0; ///< dodge
    virtual void OnHCButton3() = 0; ///< the first skill
    virtual void OnHCButton4() = 0; ///< the second skill
    virtual void OnHCButton5() = 0; ///< the ultra skill
    virtual void OnHCButton6() = 0; ///< automatic play
    virtual void OnHCButton7() = 0; ///< pause
    virtual void OnHCButton8() = 0; ///< switch to the second hero
    virtual void OnHCButton9() = 0; ///< switch to the third hero

protected:
    ~IHUDControllerActor() = default;
};
