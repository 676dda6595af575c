#pragma once
#include "game/model/guild/GuildDrops.h"
#include "game/ui/framework/CUIWindow.h"

/// What the list of a level's drops and the window of one drop share: queueing up and leaving, each after a question.
class DropQueueWindow : public CUIWindow {
public:
    /// Offers to change queues when the player stands in another.
    void Apply(const std::string& itemID);
    void Leave(const std::string& itemID);

    /// A queue has changed.
    virtual void OnDropChanged(const GuildDrop& drop) = 0;
    /// The server doesn't have the player in the queue that the window shows them in.
    virtual void OnOutdated() { OnClose(); }

protected:
    virtual void OnLeft() {}

private:
    static const Type description;
};
