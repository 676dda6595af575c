#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Mail;

/// One row of the mailbox.
class MailSlot : public Component {
public:
    void Init(const Mail& mail);

    /// The text in the colour of a row's title, wherever it has no colour mark of its own.
    static std::string pathString(std::string_view text);

    Ref<Button> button;
    Ref<Sprite> BG;
    Ref<Picture> icon;
    Ref<Label> title, senderName, sendTime, endDayLabel;
    Ref<SceneObject> newSprite, readedLabel;
    Ref<GridLayout> timegrid;
    /// Of `BG`: for a mail that is unread or has attachments, and for any other.
    Color strikingColor{0.796f, 0.596f, 0.239f}, plainColor = Color::white;

private:
    static const Type description;
};
