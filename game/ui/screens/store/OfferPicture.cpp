#include "game/ui/screens/store/OfferPicture.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/data/CommonData.h"
#include "game/foundation/CDaemon.h"
#include "game/model/store/Gift.h"

DESCRIBE(OfferPicture, fallback, ("private"), m_lastOrder)

void OfferPicture::Show(const std::string& icon) {
    if (containsText(icon, "http")) CommonData::LoadWebTexture(icon, DateTime::now() + TimeSpan::fromDays(2), Await());
    else Await()(LoadIcon(icon));
}

void OfferPicture::Show(const Ref<Gift>& pack) {
    CDaemon::CallAfterOneFrame({this, [pack, show = Await()] { pack->CheckTexture(show); }});
}

Callback<void(Ref<Texture>)> OfferPicture::Await() {
    object().get<Picture>()->setTexture(nullptr);
    const auto show = [this, order = ++m_lastOrder](Ref<Texture> picture) {
        if (order == m_lastOrder && !isDestroyed())
            object().get<Picture>()->setTexture(picture ? picture : LoadIcon(fallback));
    };
    return {this, show};
}
