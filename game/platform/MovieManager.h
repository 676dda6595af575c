#pragma once
#include "game/foundation/Singleton.h"

namespace engine {
class Panel;
class Playback;
} // namespace engine

class MovieView;

/// A movie to play.
struct MovieRequest {
    /// Such as "Bcopy_A.mp4", which is the template "Movies/Bcopy_A".
    std::string file;
    /// Among the cameras.
    int depth = 100;
    bool loop = false;
    /// The music volume of the options multiplies it.
    float volume = 1;
    Action onFinished = {};
    /// For a tap on the movie or its skip button. Without it the button closes the movie.
    Action onTap = {};
    /// Ends it after that long, also when it loops; 0 for never.
    float removeAfterSeconds = 0;
    /// The movie whose rows of the table "Subtitle" it shows, with or without an extension.
    std::string subtitleName = {};
};

/// Plays one full-screen movie at a time, by the real clock, and sees to it that no dialog opens under it unnoticed.
class MovieManager : public Singleton<MovieManager> {
public:
    /// Closes the movie that plays. A missing one is logged, and finishes in the next frame.
    void Play(MovieRequest movie);
    /// Ends the movie as its own end does, with its finish action.
    void Close();
    /// Also while it is paused.
    bool IsPlaying() const { return static_cast<bool>(m_view); }
    /// Dialogs that belong to the movie become its children, and go with it. Nothing without a movie.
    Ref<Panel> MovieUIPanel() const;

    /// Runs the action at once without a movie; else at the end of the frame, with the movie paused for one frame more.
    void PauseAction(Action action);
    /// Runs the action at once without a movie; else stops it without its finish action, and runs it a frame later.
    void StopAction(Action action);

private:
    friend class MovieView;
    static const Type description;

    struct SubtitleLine {
        float startSeconds, endSeconds;
        std::string key;
    };

    void update() override;
    void whenDestroyed() override;

    void ReadSubtitles();
    void ShowSubtitle(float seconds);
    void Remove();
    Routine RunWhilePaused(Action action);

    MovieRequest m_movie;
    Ref<MovieView> m_view;
    Ref<Playback> m_sound;
    List<SubtitleLine> m_subtitles;
    double m_playedSeconds = 0;
    int m_pauses = 0;
};
