#include "game/platform/MovieManager.h"

#include "engine/audio/Playback.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/text/Label.h"
#include "game/data/CommonData.h"
#include "game/foundation/CDaemon.h"
#include "game/platform/MovieView.h"
#include "game/platform/Option.h"

DESCRIBE(MovieManager, Close, IsPlaying, ("private"), m_movie, m_view, m_sound, m_subtitles, m_playedSeconds, m_pauses)

void MovieManager::Play(MovieRequest movie) {
    while (IsPlaying()) Close();
    const Ref<SceneObject> source = Resources::find<SceneObject>(concat("Movies/", withoutExtension(movie.file)));
    if (!source || !source->get<MovieView>()) {
        logWarning("The movie \"", movie.file, "\" can't be played.");
        if (movie.onFinished) CDaemon::CallAfterOneFrame(movie.onFinished);
        return;
    }

    m_movie = std::move(movie);
    m_view = instantiate(source)->get<MovieView>();
    m_view->object().keepAcrossScenes();
    m_view->camera->depth = m_movie.depth;
    m_playedSeconds = 0;
    ReadSubtitles();

    // In a category of its own: the game silences its six for a movie.
    m_sound = make<Playback>(m_view->soundtrack, "Movie");
    m_sound->volume = Fader(m_movie.volume * Option::Instance()->bgmVolume());
    m_sound->loops = true;
    m_sound->play();
}

void MovieManager::Close() {
    if (!IsPlaying()) return;
    const Action onFinished = m_movie.onFinished;
    Remove();
    onFinished.callIfSet();
}

Ref<Panel> MovieManager::MovieUIPanel() const { return m_view ? m_view->screen : nullptr; }

void MovieManager::PauseAction(Action action) {
    if (IsPlaying()) run(RunWhilePaused(std::move(action)));
    else action.callIfSet();
}

void MovieManager::StopAction(Action action) {
    if (!IsPlaying()) return action.callIfSet();
    Remove();
    if (action) CDaemon::CallAfterOneFrame(std::move(action));
}

void MovieManager::update() {
    if (!IsPlaying() || m_pauses > 0) return;
    m_playedSeconds += Clocks::unscaled.delta();
    const bool isRemoved = m_movie.removeAfterSeconds > 0 && m_playedSeconds >= m_movie.removeAfterSeconds;
    if (isRemoved || (!m_movie.loop && m_playedSeconds >= m_view->lengthSeconds)) return Close();
    ShowSubtitle(wrapInto(static_cast<float>(m_playedSeconds), m_view->lengthSeconds));
}

void MovieManager::whenDestroyed() {
    Remove();
    Singleton::whenDestroyed();
}

void MovieManager::ReadSubtitles() {
    m_subtitles.clear();
    if (m_movie.subtitleName.empty()) return;
    for (const TableContent& row : TheTables().GetVideoSubtitle(withoutExtension(m_movie.subtitleName))) {
        const auto seconds = [&row](std::string_view label) { return parseFloat(row.valueOr(label)).value_or(0); };
        m_subtitles.add({seconds("StartTime"), seconds("EndTime"), row.valueOr("ContentID")});
    }
}

void MovieManager::ShowSubtitle(float seconds) {
    const SubtitleLine* line = m_subtitles.findIf(
        [seconds](const SubtitleLine& each) { return seconds >= each.startSeconds && seconds < each.endSeconds; });
    if (!line) m_view->Subtitle->setText("");
    else if (m_view->Subtitle->key() != line->key) m_view->Subtitle->setKey(line->key);
}

void MovieManager::Remove() {
    constexpr float soundFadeSeconds = 0.3f;
    if (m_sound) m_sound->stop(soundFadeSeconds);
    if (m_view) {
        m_view->object().setActive(false);
        m_view->object().destroy();
    }
    m_sound = nullptr;
    m_view = nullptr;
    m_movie = {};
}

Routine MovieManager::RunWhilePaused(Action action) {
    ++m_pauses;
    co_await frameEnd();
    guarded("An action that paused the movie", [&] { action.callIfSet(); });
    co_await frameEnd();
    --m_pauses;
}
