/*
 * Fills the level-up pop-up and controls how it closes. A plug receives the LevelUp link and
 * passes its data to Init, which writes the old and new values and fills up to three feature
 * blocks. Separately, Initialize starts a timer that either closes the window or lets a tap do so.
 * Closing leads on to the pop-ups for newly opened features, which receive the caller's follow-up.
 */
#include "game/ui/screens/stages/result/UILevelUp.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/platform/Option.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(UILevelUp_Block, m_IconSprite, m_Contant, m_Lb_GreenName, m_Lb_GreenLevel, m_Lb_RedName, m_Lb_RedLevel,
         greenObject, redObject)
DESCRIBE(UILevelUp, CloseButton, LevelSpriteTens, LevelSpriteDigits, NowStamina, NewNowStamina, MaxStamina,
         NewMaxStamina, HeroLevel, NewHeroLevel, BelowInfor1, BelowInfor2, BelowInfor3, ClickToContinueObject)

namespace {

const ScreenPlug levelUpPlug(ScreenLinks::LevelUp, [](SceneObject& window, const ScreenLinks::LevelUpData& up) {
    window.get<UILevelUp>()->Init(up.oldLevel, up.newLevel, up.oldStamina, up.newStamina, up.onFinished);
});

int NumberAtLevel(int level, std::string_view column) { return TheTables().mUserLevelTable.GetValue(level, column, 0); }

} // namespace

void UILevelUp_Block::Show(bool isNew, int level, std::string_view suffix) {
    // Joins column and suffix, so "TitleID" with "_2" reads "TitleID_2", and translates what the
    // table holds there. The sprite's name takes the same path as the texts.
    const auto textIn = [=](std::string_view column) {
        return Translations::text(TheTables().mUserLevelTable.GetValue(level, concat(column, suffix), ""));
    };
    m_IconSprite->setSprite(textIn("IconID"));
    m_Contant->setText(textIn("ContantID"));
    greenObject->setActive(isNew);
    redObject->setActive(!isNew);
    (isNew ? m_Lb_GreenName : m_Lb_RedName)->setText(textIn("TitleID"));
    (isNew ? m_Lb_GreenLevel : m_Lb_RedLevel)->setText(concat(level));
}

void UILevelUp::Initialize() { run(WaitToContinue(Option::Instance()->autoRepeating())); }

// The automatic mode is read once, when the window starts. In that mode the hint stays hidden and
// the window closes itself after continueTime; otherwise the tap handler is added only then, so
// earlier taps do nothing.
Routine UILevelUp::WaitToContinue(bool closesItself) {
    co_await seconds(continueTime);
    ClickToContinueObject->setActive(!closesItself);
    if (closesItself) OnClose();
    else CloseButton->onClick += {this, &CUIWindow::OnClose};
}

void UILevelUp::Init(int oldLevel, int newLevel, unsigned oldStamina, unsigned newStamina, const Action& onFinished) {
    constexpr std::string_view digit = "ID_UI_p62_";
    // Level 27 shows the sprites ending in 2 and 7; level 7 shows a leading 0.
    LevelSpriteTens->setSprite(concat(digit, newLevel / 10));
    LevelSpriteDigits->setSprite(concat(digit, newLevel % 10));
    NowStamina->setText(concat(Translations::text("UI20503"), NumberAtLevel(oldLevel, "MaxStamina")));
    NewNowStamina->setText(concat(NumberAtLevel(newLevel, "MaxStamina")));
    MaxStamina->setText(concat(Translations::text("UI20502"), oldStamina));
    NewMaxStamina->setText(concat(newStamina));
    HeroLevel->setText(concat(Translations::text("UI20504"), NumberAtLevel(oldLevel, "HeroMaxLevel")));
    NewHeroLevel->setText(concat(NumberAtLevel(newLevel, "HeroMaxLevel")));
    // The lambda keeps its own copy of onFinished, as the reference may be gone by the time the
    // window closes.
    onClose += {this, [=] { TheWindows().ShowLevelSystemOpen(oldLevel, newLevel, onFinished); }};
    InitUILevelUp_Block(newLevel);
}

// Walks up from the new level and gives each feature the next free block until the blocks or the
// levels run out. If level 10 is new with one feature, 11 has none and 12 has two, the first block
// is green for 10 and the others are red for 12, with the suffixes "" and "_2".
void UILevelUp::InitUILevelUp_Block(int newLevel) {
    constexpr std::array suffixes{"", "_2", "_3"};
    List<Ref<UILevelUp_Block>> unused{BelowInfor1, BelowInfor2, BelowInfor3};
    const int topLevel = TheTables().GetSettingInt("MaxLevel");
    for (int level = newLevel; level <= topLevel && !unused.empty(); ++level) {
        const int features = NumberAtLevel(level, "IsHaveID");
        // A level with more features than there are suffixes is passed over whole, since the loop
        // below would read past the array.
        if (features > std::ssize(suffixes)) continue;
        for (int i = 0; i < features && !unused.empty(); ++i)
            unused.removeAt(0)->Show(level == newLevel, level, suffixes[i]);
    }
    // Near the top level there may be too few features, and the blocks left over are hidden.
    for (const Ref<UILevelUp_Block>& block : unused) block->object().setActive(false);
}
