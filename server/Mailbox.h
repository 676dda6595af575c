#pragma once
#include "server/Call.h"

namespace server {

/// A mail to be sent. Each text is plain, or a JSON object of translations by language.
struct Letter {
    std::string title;
    std::string text = {};
    std::string sender = {};
    /// A picture of "Texture/Icon/"; empty for the envelope.
    std::string icon = {};
    /// Amounts by item id.
    ValueMap items = {};
    /// How long it is kept; 0 for ever.
    int days = 0;

    /// From an entry of "Server/Samples.json".
    static Letter fromSample(const Value& sample);
    /// The same with other items. A rank takes the place of "%rank" in its text.
    static Letter fromSample(const Value& sample, ValueMap items, std::optional<int> rank = {});
};

/// Puts the letter into the mailbox of a ledger, and answers its index. Its items are booked when the player takes
/// them.
int sendMail(const Call& call, const Sheet& ledger, const Letter& letter);
/// What a new player finds.
void sendWelcomeMail(const Call& call);

/// Mails what has fallen due since the player last looked, such as the prize of a season that is over. Define it as a
/// constant beside the feature's handlers.
struct DueMail {
    explicit DueMail(void (*send)(Call& call));
};
/// Runs before each look into the mailbox, so that a prize waits there although nothing runs between requests.
void sendDueMail(Call& call);

} // namespace server
