#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Fills experience bars and percentage bars over some game time, each with its sound.
class UIEXPBar : public Component {
public:
    /// Hears of a level-up. The bar waits until `resume` is called; after a skip that is empty.
    using BarFull = Callback<void(const Action& resume)>;

    /// `maxExpList` is what each level takes, from the present one on; `maxListIndex` is how many may be gained.
    void AddUIEXPBar(int exp, List<int> maxExpList, int maxListIndex, std::string labelBefore, int addExp,
                     std::string sound, const Ref<Sprite>& bar, const Ref<Label>& label, BarFull onBarFull = {});
    void AddUIProgressBar(int percent, int addPercent, std::string sound, const Ref<Sprite>& bar,
                          const Ref<Label>& label);

    /// With `all` the bars run together and `onFinish` follows the first; else it follows the last, one after another.
    /// Without bars or without a duration it runs at once.
    void Play(bool all, float duration, const Action& onFinish = {});
    /// Shows the end values and forgets the bars and the finish action. A bar reports at most one more level-up.
    void Skip();
    void Clear() { Skip(); }

private:
    class UIDataBase;
    class UIEXPBarData;
    class UIProgressBarData;
    static const Type description;

    void update() override;
    void whenDestroyed() override;

    List<Ref<UIDataBase>> m_DataList;
};
