#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/ui/screens/menu/news/PlayerMarquee.h"

/// The line of news that scrolls across the lobby. Each round shows all of the server's announcements, the most
/// important first, and then one notice about a player.
class UIMarquee : public Component {
public:
    using PlayerMarquee = ::PlayerMarquee;
    /// An announcement.
    struct SystemMarquee {
        int m_iPriority = 0;
        std::string m_sContent;
    };

    /// Asks the server for the news, and begins.
    void Init();
    /// The text of a notice, for the chat. Empty when it is unknown; one newer than all has the news asked for again.
    std::string findindex(int index);

    void AddText(std::string text) { m_qText.add(std::move(text)); }
    /// Nothing is shown, or the text has left at the left edge.
    bool IsEnd() const;

    Ref<SceneObject> m_Background;
    Ref<Label> m_Text;
    float m_fSpeed = 90; ///< units a second

private:
    static const Type description;

    void whenCreated() override;
    void lateUpdate() override;

    void GetMarquee_();
    void SetSystemMarquee_(const List<CJsonValue>& entries);
    void SetPlayerMarquee_(const List<CJsonValue>& entries, int firstNewIndex);
    static PlayerMarquee GetRandomPlayerMarquee_(int index);

    void NextText();
    void QueueRound();
    void ShowMarquee_(std::string_view text);

    Ref<Panel> m_Panel;
    List<SystemMarquee> m_SystemList;
    List<PlayerMarquee> m_PlayerList; ///< the new ones, oldest first
    List<PlayerMarquee> m_BeforeList;
    int m_iPlayerIndex = 0; ///< the place of the next one in `m_PlayerList`
    bool m_bServerFinished = false;
    List<std::string> m_qText;
};
