#include "game/lobby/screen/LobbyRankTicker.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/model/player/PlayerRankings.h"

DESCRIBE(LobbyRankTicker, Lines, setRankLabel, ("private"), count)

namespace {

constexpr Vec3 tickerStep{0, 90, 0};

} // namespace

void LobbyRankTicker::setRankLabel() {
    const int texts = The<PlayerRankings>().OneRank.size();
    object().setActive(texts > 0);
    for (int i = 0; i < std::min(texts, Lines.size()); ++i) {
        ShowNextText(*Lines[i]);
        if (texts > 1) Scroll(Lines[i], tickerStep * static_cast<float>(-i));
    }
}

void LobbyRankTicker::ShowNextText(Label& line) {
    const List<std::string>& texts = The<PlayerRankings>().OneRank;
    if (texts.empty()) return;
    count = (count + 1) % texts.size();
    line.setText(texts[count]);
}

void LobbyRankTicker::Scroll(const Ref<Label>& line, Vec3 from) {
    PositionTween& tween = *line->object().get<PositionTween>();
    tween.from = from;
    tween.to = from + tickerStep;
    tween.finished.clear();
    tween.finished += {this, [this, line] { OnScrolled(line); }};
    tween.restart();
}

void LobbyRankTicker::OnScrolled(const Ref<Label>& line) {
    const bool isOut = line->object().localPosition().y > tickerStep.y / 2;
    if (isOut) ShowNextText(*line);
    Scroll(line, isOut ? -tickerStep : Vec3());
}
