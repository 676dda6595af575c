#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Gift;
namespace engine {
class Texture;
}

/// Fills the `Picture` beside it with that of an offer. One that arrives after another was asked for is dropped.
class OfferPicture : public Component {
public:
    /// An icon's name, or a web address.
    void Show(const std::string& icon);
    /// In the next frame, since a large picture takes longer to read than a window may take to open.
    void Show(const Ref<Gift>& pack);

    /// The icon for a picture that can't be fetched.
    std::string fallback = "ID_levelgift13";

private:
    static const Type description;

    /// Empties the picture, and answers what takes the next one.
    Callback<void(Ref<Texture>)> Await();

    int m_lastOrder = 0;
};
