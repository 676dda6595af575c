#include "game/ui/screens/shops/gacha/UIGachaHero.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/session/Main.h"
#include "game/ui/framework/AnimationExtensions.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/RealTimePlayback.h"
#include "game/ui/framework/manager/Surroundings.h"
#include "game/ui/framework/notices/ShareScreen.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIGachaHero, _confirm_Btn, _share_Btn, _heroUI_Close_Btn, Title, _hero_Name, _star_Icons, _hero, _heroUIHide,
         _use_animation, ("private"), confirmNewGuideButton, _confirm_Click, _open_card, _closeTopFrame)

namespace {

constexpr int starsInATier = 5;
constexpr float heroVoiceDelaySeconds = 1.8f, shareDelaySeconds = 2;

const ScreenPlug heroPlug(ScreenLinks::HeroPresentation, [](SceneObject& window,
                                                            const ScreenLinks::HeroPresentationData& hero) {
    window.get<UIGachaHero>()->SettingUI(hero.heroID, hero.amount, hero.toChips ? UIGachaHero::asSouls : 0,
                                         hero.onConfirm, hero.onFinished, hero.closeTopFrame, hero.toGems);
});

} // namespace

void UIGachaHero::Initialize() {
    confirmNewGuideButton =
        NewGuideButton::AddNewGuideButton(_confirm_Btn->object(), "Button", "UIGachaHero", "Confirm", m_Panel, false);
    confirmNewGuideButton->EnableButton(false);
    _confirm_Btn->onClick += {this, &UIGachaHero::OnConfirm};
    _share_Btn->onClick += {this, &UIGachaHero::OnShare};
    _heroUI_Close_Btn->onClick += {this, &UIGachaHero::OnClose};
}

void UIGachaHero::SettingUI(int heroid, int amount, int type, const Action& a1, const Action& a2, bool closeTopFrame,
                            bool togem) {
    GameSoundManager::Instance()->PlaySoundUI("UI_GetHero");
    _closeTopFrame = closeTopFrame;
    _confirm_Click = a1;
    _open_card = a2;

    const TableRow hero = TheTables().mHeroTable.Row(heroid);
    if (hero.Get("HeroDataMainID", heroid) != heroid) Title->setKey("NewSkinTitle");
    const int stars = hero.Get("HeroDataStar", 0);
    ShowStars(stars);
    PlayEntrance(stars);
    if (ShowPicture(heroid)) ShowName(heroid, amount, type, togem);
    else _hero_Name->setText(togem ? concat("Error Prefab:A", heroid, ":", amount) : "Error Prefab:heros");
    run(timestop(heroid));
}

void UIGachaHero::SettingUIHeroUI(int heroid) {
    HideHeroUI();
    _heroUI_Close_Btn->object().setActive(true);
    if (!ShowPicture(heroid)) OnClose();
}

void UIGachaHero::HideHeroUI() {
    for (const Ref<SceneObject>& part : _heroUIHide) part->setActive(false);
}

bool UIGachaHero::ShowPicture(int heroid) {
    const Ref<SceneObject> picture = ReadAssetFile::Load<SceneObject>(concat("UILocal/Prefabs/HeroTexture/A", heroid));
    if (picture) instantiate(picture, _hero);
    return picture != nullptr;
}

void UIGachaHero::ShowStars(int stars) {
    const List<std::string_view> spriteOfTier{"ID_UI_p08_w", "ID_UI_p08_g", "ID_UI_p08_b01", "ID_UI_p08_p",
                                              "ID_UI_p08"};
    if (const int tier = stars / starsInATier; spriteOfTier.hasIndex(tier))
        for (const Ref<Sprite>& star : _star_Icons) star->setSprite(spriteOfTier[tier]);
}

void UIGachaHero::ShowName(int heroid, int amount, int type, bool togem) {
    if (type == asSouls) return _hero_Name->setText(FillText("UI20731", {{"%num", amount}}));
    if (togem) {
        _hero_Name->setText(FillText("UI90033", {{"%gem", amount}}));
        return ThePlayer().fnUpdateUI();
    }
    const TableRow hero = TheTables().mHeroTable.Row(heroid);
    _hero_Name->setText(FillText("NewHeroName", {{"%title", Translations::text(hero.Get("HeroTitleID", ""))},
                                                 {"%name", Translations::text(hero.Get("HeroNameID", ""))}}));
    run(sharestop());
}

void UIGachaHero::PlayEntrance(int stars) {
    const std::string clip = concat("UI_card_Hero_", std::max(stars % starsInATier, 1), "star_in");
    const auto unlock = [this] { confirmNewGuideButton->EnableButton(true); };
    run(AnimationExtensions::PlayWithOptions(_use_animation, clip, {this, unlock}));
    // A battle may be paused behind it.
    if (Surroundings::IsInBattle()) run(RealTimePlayback::sUnscale(object(), clip, _use_animation));
}

Routine UIGachaHero::timestop(int heroid) {
    co_await realSeconds(heroVoiceDelaySeconds);
    GameSoundManager::Instance()->PlayVoiceUnlessPlaying(TheTables().mHeroVoiceTable.GetValue(heroid, "Voice", ""));
}

Routine UIGachaHero::sharestop() {
    co_await realSeconds(shareDelaySeconds);
    if (!TheTables().IsVersionEnable(VersionControl::FBShare)) co_return;
    _share_Btn->object().setActive(true);
    WriteShareLabel();
}

void UIGachaHero::OnConfirm() {
    // The guide's target goes with the window, so it is the last thing that happens before.
    onDestroy += {this, [guide = confirmNewGuideButton, confirmed = _confirm_Click, finished = _open_card] {
                      if (guide) guide->Skip();
                      confirmed.callIfSet();
                      finished.callIfSet();
                  }};
    OnClose();
    if (!_closeTopFrame) return;
    CUIManager& windows = TheWindows();
    windows.m_fnShowBackButton.callIfSet(false, Depth);
    windows.ShowTopFrame(false, Depth - CUIManager::mDepthBuffer);
    windows.m_fnShowMenu.callIfSet(false, Depth);
}

void UIGachaHero::OnShare() { ShareScreen({this, &UIGachaHero::ShowButtons}, {this, &UIGachaHero::WriteShareLabel}); }

void UIGachaHero::ShowButtons(bool show) {
    _confirm_Btn->object().setActive(show);
    _share_Btn->object().setActive(show);
}

void UIGachaHero::WriteShareLabel() {
    if (_share_Btn) _share_Btn->object().getBelow<Label>()->setKey(Main::GetShareButtonID());
}
