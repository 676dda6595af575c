#pragma once
#include "game/foundation/time/DateTime.h"

class CJsonValue;
class Item;

/// One mail of the mailbox. Its dates are the device's.
class Mail : public Record {
public:
    Mail() = default;
    explicit Mail(const CJsonValue& entry);
    /// Whether an entry of the inbox has all that a mail needs.
    static bool IsComplete(const CJsonValue& entry);

    bool hasreward() const { return (AttachmentID != 0 || !ItemList.empty()) && !isAttachmentGot; }
    List<Ref<Item>> Attachments() const;
    /// The day that has begun counts; 0 from a day after its end on.
    int DaysLeft(DateTime now) const { return (EndTime.toUtc() - now.toUtc()).days() + 1; }

    bool isAttachmentGot = true; ///< also for a mail without attachments
    bool isRead = false;
    bool isDelete = false;
    bool hasEndTime = false;
    std::string Context; ///< like the title, plain or a JSON object of translations, with its tags expanded
    std::string IconName;
    std::string Title;
    std::string SenderID;
    int ReceiverID = 0;
    int SystemID = 0;
    int MailIndex = 0; ///< the newer, the higher
    int AttachmentID = 0;
    DateTime SendTime, ReadTime, DeleteTime, EndTime;
    /// The attachments, each with "AttachmentID" and "Amount".
    List<Dictionary<std::string, std::string>> ItemList;
};
