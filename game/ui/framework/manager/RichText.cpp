#include "game/ui/framework/manager/RichText.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/Anchor.h"
#include "game/assets/Icons.h"
#include "game/data/CommonData.h"
#include "game/data/SplitInfo.h"
#include "game/foundation/text/WithoutMarkup.h"

namespace {

/// Lays runs of text and icons out in lines as wide as a label.
class RichLayout {
public:
    explicit RichLayout(Label& label) : label(label), width(label.width()), fontSize(label.fontSize()) {
        const Vec3 origin = label.object().localPosition();
        corner = {origin.x - std::trunc(width * shareOf(label.pivot()).x), origin.y};
    }

    void AddText(std::string text) {
        while (!text.empty()) {
            int fitting = FittingUnits(text);
            if (fitting == 0 && cursorX == 0) fitting = FirstCharacterUnits(text); // it will never fit anywhere
            if (fitting > 0) CreateLabel(unitRange(text, 0, fitting));
            text = unitRange(text, fitting);
            if (!text.empty()) ChangeLine();
        }
    }

    void AddIcon(const std::string& name, const Ref<Sprite>& sample) {
        const Ref<ImageWidget> icon = sample ? CopyIcon(name, *sample) : CreateIcon(name);
        const Vec2 image = icon->imageSize();
        icon->setPivot(Pivot::topLeft);
        icon->setSize({image.y > 0 ? std::trunc(image.x * fontSize / image.y) : fontSize, fontSize});
        if (cursorX > 0 && icon->width() > width - cursorX) ChangeLine();
        Append(icon->object(), {}, icon->width());
    }

    void ChangeLine() {
        cursorX = 0;
        lines.add({});
    }

    /// Aligns the block as the label's pivot asks.
    List<Ref<SceneObject>> Finish() {
        const Vec2 pivot = shareOf(label.pivot());
        const float height = lines.size() * LineStep() - label.spacing().y;
        List<Ref<SceneObject>> made;
        for (const Line& line : lines) {
            const Vec3 shift{std::trunc((width - line.width) * pivot.x), std::trunc(height * (1 - pivot.y)), 0};
            for (const Ref<SceneObject>& piece : line.pieces) piece->setLocalPosition(piece->localPosition() + shift);
            made.append(line.pieces);
        }
        return made;
    }

private:
    struct Line {
        List<Ref<SceneObject>> pieces;
        float width = 0;
    };

    float LineStep() const { return fontSize + label.spacing().y; }

    static int FirstCharacterUnits(std::string_view text) {
        std::size_t end = 0;
        nextCodePoint(text, end);
        return unitCount(text.substr(0, end));
    }

    int FittingUnits(std::string text) const {
        const auto isContinuation = [](char byte) { return (byte & 0xC0) == 0x80; };
        while (!text.empty() && label.measure(text).x > width - cursorX) {
            while (text.size() > 1 && isContinuation(text.back())) text.pop_back();
            text.pop_back();
        }
        return unitCount(text);
    }

    void CreateLabel(const std::string& text) {
        const Ref<SceneObject> copy = instantiate(&label.object(), label.object().parent());
        for (const Ref<AnchorBase>& anchor : copy->allBelow<AnchorBase>()) anchor->destroyNow();
        const Ref<Label> piece = copy->get<Label>();
        piece->setGivenSize({Label::automatic, Label::automatic});
        piece->setText(text);
        const float printedWidth = label.measure(text).x;
        const Vec2 pivot = shareOf(label.pivot());
        Append(*copy, {std::trunc(printedWidth * pivot.x), -std::trunc(fontSize * (1 - pivot.y))}, printedWidth);
    }

    Ref<ImageWidget> CreateIcon(const std::string& name) const {
        const Ref<Picture> icon = SceneObject::create("icon", label.object().parent())->add<Picture>();
        icon->setTexture(LoadIcon(name));
        if (!icon->texture()) logErrorOnce("There is no icon \"", name, "\" for a currency in a text.");
        icon->setDepth(label.depth());
        return icon;
    }

    Ref<ImageWidget> CopyIcon(const std::string& name, const Sprite& sample) const {
        const Ref<Sprite> icon = instantiate(&sample.object(), label.object().parent())->get<Sprite>();
        icon->object().setActive(true);
        icon->setSprite(name);
        return icon;
    }

    /// `origin` is where the piece's pivot lies, from its top left corner.
    void Append(SceneObject& piece, Vec2 origin, float pieceWidth) {
        const Vec2 cursor{std::trunc(corner.x + cursorX), std::trunc(corner.y - (lines.size() - 1) * LineStep())};
        piece.setLocalPose(withZ(cursor + origin));
        lines.back().pieces.add(&piece);
        lines.back().width += std::trunc(pieceWidth);
        cursorX += pieceWidth;
    }

    Label& label;
    const float width, fontSize;
    Vec2 corner;
    float cursorX = 0;
    List<Line> lines{Line()};
};

std::string LevelNameOf(const std::string& levelID) {
    auto& levels = TheTables().mLevelTable;
    return Translations::text(levels.GetValue(parseInt(levelID).value_or(0), "LevelNameID", ""));
}

/// Replaces each tag that begins with `opener` by what `expand` makes of its argument. What that brings isn't searched
/// again, since a text might name itself.
template<class F> std::string ExpandTags(std::string text, std::string_view opener, F expand) {
    for (std::size_t start = text.find(opener); start != text.npos; start = text.find(opener, start)) {
        const std::size_t end = text.find('>', start);
        if (end == text.npos) break;
        const std::string expansion = expand(text.substr(start + opener.size(), end - start - opener.size()));
        text.replace(start, end + 1 - start, expansion);
        start += expansion.size();
    }
    return text;
}

} // namespace

List<Ref<SceneObject>> RichText::ParseContent(Label& label, const Ref<Sprite>& sprite) {
    const std::string text = label.text();
    Dictionary<int, SplitInfo> markers;
    TheTables().GetSplitDict(text, markers);

    RichLayout layout(label);
    int start = 0;
    for (const auto& [position, marker] : markers) {
        layout.AddText(unitRange(text, start, position - start));
        start = position + marker.m_iLength;
        if (marker.m_bChangeLine) layout.ChangeLine();
        else layout.AddIcon(marker.m_sSpriteName, sprite);
    }
    layout.AddText(unitRange(text, start));

    label.setText("");
    if (sprite) sprite->object().destroy();
    return layout.Finish();
}

std::string RichText::ParseUIContentTag(std::string sText) {
    static constexpr std::pair<std::string_view, std::string_view> fillers[] = {
        {"<~", "%rank"}, {"<#", "%playername"}, {"<@", "%guildname"}, {"<^", "%level"}, {"<*", "%string"}};

    sText = ExpandTags(sText, "<$", Translations::text);
    for (const auto& [opener, place] : fillers) {
        std::optional<std::string> value;
        sText = ExpandTags(sText, opener, [&value](const std::string& argument) {
            if (!value) value = argument;
            return std::string();
        });
        if (!value) continue;
        if (opener == "<^") value = LevelNameOf(*value);
        else if (opener == "<#" || opener == "<@") value = WithoutMarkup(*value);
        sText = replaceAll(sText, place, *value);
    }
    return sText;
}

void RichText::SetEliteStageColor(Label& label) { label.setGradient(Color::green, Color::green); }
