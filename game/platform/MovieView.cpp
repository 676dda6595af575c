#include "game/platform/MovieView.h"

#include "game/platform/MovieManager.h"

DESCRIBE(MovieView, lengthSeconds, soundtrack, camera, screen, Subtitle, Tap, Skip)

void MovieView::Tap() { MovieManager::Instance()->m_movie.onTap.callIfSet(); }

// Whoever listens to taps asks the player before skipping.
void MovieView::Skip() {
    const Ref<MovieManager> manager = MovieManager::Instance();
    if (manager->m_movie.onTap) Tap();
    else manager->Close();
}
