#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// One of a row or a column of buttons that choose what a window shows.
class PageButton : public Component {
public:
    struct Page {
        std::string title;
        bool isSelected = false;
        bool hasNews = false;
        Action onChosen;
    };

    /// A tap on the one that is selected does nothing.
    void Show(const Page& page);

    Ref<Button> m_btn;
    Ref<Label> m_label;
    Ref<SceneObject> Notify;
    std::string spriteON = "ID_button_p08a_1", spriteOFF = "ID_button_p08a";

private:
    static const Type description;
};
