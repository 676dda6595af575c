#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// One mail of the mailbox.
class Mail : public Record {
public:
    explicit Mail(const CJsonValue& entry);

    int MailIndex; ///< the newer, the higher
    bool isRead;
    /// The attachments, each with "AttachmentID" and "Amount".
    List<Dictionary<std::string, std::string>> ItemList;
};
