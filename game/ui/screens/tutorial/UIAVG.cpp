#include "game/ui/screens/tutorial/UIAVG.h"

#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/Anchor.h"
#include "engine/widgets/text/Translations.h"
#include "game/assets/ReadAssetFile.h"
#include "game/audio/GameSoundManager.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/screen/DesignScreen.h"

DESCRIBE(UIAVG, _skip_Btn, _confirm_Btn, _main_Name, _main_Text2, _message_Text, _text_UI, _message_UI, _backMask,
         _backplane, _figures, _nextMark, _bottomPosition, second, ("private"), _callback2, _text_Data, models,
         _callback, _type, _realnumber, _stringnumber, text, actionplay, play_wait_second, startTime, voicetext,
         voicedelay)

namespace {

/// The column "WaitForEvent". Any other value shows only the figures, until the owner hides the box.
enum class TalkKind { dialogue, bubble };

constexpr float talkFontSize = 28;
constexpr float textAsideX = 165;
constexpr float bubbleHighY = 160, bubbleLowY = -80, bubbleAsideX = 190;
constexpr float bubbleLeastWidth = 563;
constexpr Vec2 bubbleMargins{100, 52};

TableRow FirstLineOf(int talkID) { return TheTables().mAVGTable2.Row(talkID, 0); }
TalkKind KindOf(int talkID) { return FirstLineOf(talkID).Get("WaitForEvent", TalkKind::dialogue); }

/// A line that explains a control has texts of its own for players at a keyboard, or with a controller.
std::string LineText(const std::string& key) {
    const InputDevice device = Input::lastDevice();
    if (device == InputDevice::touchScreen) return Translations::text(key);
    const std::string forDevice = key + (device == InputDevice::controller ? "_Pad" : "_Keys");
    return Translations::text(Translations::has(forDevice) ? forDevice : key);
}

/// The bytes that are typed at once from the start of `rest`: a markup tag, or one character.
std::size_t TypedAtOnce(std::string_view rest) {
    if (const std::size_t tagEnd = rest.find(']'); rest.starts_with('[') && tagEnd != rest.npos) return tagEnd + 1;
    std::size_t length = 0;
    nextCodePoint(rest, length);
    return length;
}

} // namespace

Ref<UIAVG> UIAVG::GetStoryBox(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> box = instantiate(Path, parent);
    box->setLayerOfTree(parent->layer());
    box->setLocalPosition({0, 0, -CUIManager::m3DBuffer});
    box->setActive(false);
    return box->get<UIAVG>();
}

bool UIAVG::IsBubble(int talkID) { return KindOf(talkID) == TalkKind::bubble; }

void UIAVG::whenCreated() {
    _confirm_Btn->onClick += {this, &UIAVG::OnConfirm};
    _skip_Btn->onClick += {this, &UIAVG::OnSkip};
}

void UIAVG::whenDestroyed() {
    if (_type == Ending::whenReadOrDestroyed) PlayCallBack();
}

void UIAVG::Init(int talkID, const Action& callback, int depthBase, Ending type) {
    _callback = nullptr;
    LoadData(talkID);
    if (_text_Data.empty()) {
        TheWindows().ShowAlertMessage("No Text");
        // The callback may start the next talk, which needs a box that isn't about to go.
        object().destroyNow();
        return callback.callIfSet();
    }
    _callback = callback;
    _type = type;
    if (depthBase != 0) SetDepth(depthBase + CUIManager::eAVG);

    const TalkKind kind = KindOf(talkID);
    for (SceneObject* part : {&*_backMask, &*_backplane, &*_text_UI, &_skip_Btn->object(), &_confirm_Btn->object()})
        part->setActive(kind == TalkKind::dialogue);
    _message_UI->setActive(kind == TalkKind::bubble);
    Show();
    if (kind == TalkKind::dialogue) return StartLine();
    Setting(_text_Data[0]);
    if (kind == TalkKind::bubble) ShowBubble(FirstLineOf(talkID));
}

void UIAVG::LoadData(int talkID) {
    _text_Data.clear();
    _realnumber = 0;
    actionplay = false;
    for (const TableRow& row : TheTables().mAVGTable2.GetDataList(talkID)) {
        const std::string speaker = row.Get("Name", "");
        _text_Data.add({.name = speaker.empty() ? "" : Translations::text(speaker),
                        .text = LineText(row.Get("Talk", "")),
                        .voice = row.Get("StoryBoxSound", ""),
                        .sideL = row.Get("SideL", 0),
                        .sideR = row.Get("SideR", 0),
                        .eSide = row.Get("ESide", 0)});
    }
    voicedelay = FirstLineOf(talkID).Get("Soundframe", 0.f);
}

void UIAVG::Hide() {
    _text_Data.clear();
    _realnumber = 0;
    _callback = nullptr;
    actionplay = false;
    OnClose();
    std::exchange(_callback2, nullptr).callIfSet();
}

void UIAVG::Show() {
    uipanel()->setAlpha(1);
    object().setActive(true);
}

Ref<Panel> UIAVG::uipanel() const { return object().getOrAdd<Panel>(); }

void UIAVG::SetDepth(int depth) { uipanel()->setDepth(depth); }

bool UIAVG::ModleActive() const {
    return std::ranges::any_of(_figures->children(), [](const Ref<SceneObject>& figure) { return figure->isActive(); });
}

void UIAVG::ShowBubble(const TableRow& firstRow) {
    constexpr int left = 1, middle = 2, right = 3, high = 2;
    const int side = firstRow.Get("MessageSide", 0);
    const float x = side >= left && side <= right ? (side - middle) * bubbleAsideX : _message_UI->localPosition().x;
    _message_UI->setLocalPosition({x, firstRow.Get("Message", 0) == high ? bubbleHighY : bubbleLowY, 0});
    SetMessageText(replaceAll(_text_Data[0].text, "&", "\n"));
    PlayCallBack();
}

void UIAVG::SetMessageText(std::string_view message) {
    _message_Text->setText(message);
    const Vec2 wanted = _message_Text->printedSize() + bubbleMargins;
    const float screenWidth = DesignScreen::GetScreenWidth();
    _message_Text->object().parent()->get<Widget>()->setSize(
        {std::min(std::max(wanted.x, bubbleLeastWidth), screenWidth), wanted.y});
}

void UIAVG::Setting(const AVGTableData& line) {
    _main_Name->setText(line.name);
    for (const Ref<SceneObject>& figure : _figures->children()) figure->setActive(false);
    Show(line.sideL, ESide::BottomLeft);
    Show(line.sideR, ESide::BottomRight);
    if (line.eSide != 0 && line.eSide != 1) return;
    _bottomPosition->offset.x = line.eSide == 0 ? textAsideX : -textAsideX;
    _bottomPosition->apply();
}

UIAVG::AVGModelData UIAVG::GetAVGModelData(int pictureID) {
    const TableRow row = TheTables().mAVGModelSetting.Row(pictureID);
    return {.modelName = row.Get("Model", ""),
            .full = row.Get("Full", 0) != 0,
            .leftRelativeOffset = row.Get("LeftRelativeOffset", 0.f),
            .rightRelativeOffset = row.Get("RightRelativeOffset", 0.f),
            .leftReversion = row.Get("LeftReversion", 0) != 0,
            .rightReversion = row.Get("RightReversion", 0) != 0};
}

Ref<Picture> UIAVG::GetModel(const std::string& name) {
    if (const Ref<Picture> loaded = models.valueOr(name)) return loaded;
    const std::string path = "UILocal/Prefabs/AVG/" + name;
    const Ref<SceneObject> source = ReadAssetFile::Load<SceneObject>(path);
    if (!source) {
        logError(path, " is not exist .");
        return nullptr;
    }
    const Ref<SceneObject> figure = instantiate(source, _figures);
    figure->setLayerOfTree(object().layer());
    return models[name] = figure->get<Picture>();
}

void UIAVG::Show(int pictureID, ESide side) {
    if (pictureID == 0) return;
    const AVGModelData data = GetAVGModelData(pictureID);
    const Ref<Picture> figure = GetModel(data.modelName);
    if (!figure) return;
    const bool isLeft = side == ESide::BottomLeft;
    if (data.full) figure->setSize(figure->size() * (DesignScreen::GetScreenHeight() / figure->height()));
    figure->setPivot(Pivot::bottom);
    figure->setFlip((isLeft ? data.leftReversion : data.rightReversion) ? ImageFlip::horizontal : ImageFlip::none);

    const Ref<Anchor> anchor = figure->object().getOrAdd<Anchor>();
    anchor->side = isLeft ? Pivot::bottomLeft : Pivot::bottomRight;
    anchor->relativeOffset = {isLeft ? data.leftRelativeOffset : data.rightRelativeOffset, 0};
    figure->object().setActive(true);
    anchor->apply();
}

void UIAVG::StartLine() {
    const AVGTableData& line = _text_Data[_realnumber];
    Setting(line);
    StopVoice();
    voicetext = line.voice;
    if (!voicetext.empty()) GameSoundManager::Instance()->PlaySoundVoice(voicetext, voicedelay);

    // The whole line is measured first, so that the letters don't shrink while it grows.
    _main_Text2->setFontSize(talkFontSize);
    _main_Text2->setFontSize(_main_Text2->fittingFontSize(replaceAll(line.text, "&", "\n")));
    _main_Text2->setText(text = "");
    _nextMark->setActive(false);
    _stringnumber = 0;
    startTime = 0;
    play_wait_second = second;
    actionplay = true;
}

void UIAVG::update() {
    if (!actionplay) return;
    startTime += Clocks::unscaled.delta();
    if (startTime < play_wait_second) return;
    startTime = 0;
    PlayTextAction();
}

void UIAVG::PlayTextAction() {
    const int testmax = Translations::language() == "en-US" ? 2 : 1;
    for (int typed = 0; typed < testmax; ++typed)
        if (!textaction2()) return;
}

bool UIAVG::textaction2() {
    const std::string_view rest = std::string_view(_text_Data[_realnumber].text).substr(_stringnumber);
    if (rest.empty()) {
        ++_realnumber;
        actionplay = false;
        _nextMark->setActive(true);
        return false;
    }
    const std::string_view typed = rest.substr(0, TypedAtOnce(rest));
    text += typed == "&" || (typed == " " && NextWordWraps(rest)) ? "\n" : typed;
    _stringnumber += typed.size();
    _main_Text2->setText(text);
    return true;
}

// Such a word begins on the next line, rather than jumping there when it is half typed.
bool UIAVG::NextWordWraps(std::string_view rest) const {
    const std::string_view word = rest.substr(0, rest.find_first_of(" &", 1));
    return _main_Text2->measureWrapped(concat(text, word)).y > _main_Text2->measureWrapped(text).y;
}

void UIAVG::OnConfirm() {
    if (actionplay) play_wait_second = 0;
    else if (_realnumber < _text_Data.size()) StartLine();
    else OnSkip();
}

void UIAVG::OnSkip() {
    StopVoice();
    _realnumber = _text_Data.size();
    PlayCallBack();
}

void UIAVG::StopVoice() {
    if (!voicetext.empty())
        GameSoundManager::Instance()->StopSound(std::exchange(voicetext, ""), GameSoundManager::VoiceFolderPath);
}

void UIAVG::PlayCallBack() {
    actionplay = false;
    std::exchange(_callback, nullptr).callIfSet();
}
