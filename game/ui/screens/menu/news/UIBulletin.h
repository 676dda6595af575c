#pragma once
#include "game/ui/framework/CUIWindow.h"

class CJsonValue;

namespace engine {
class Texture;
}

/// The news, page by page: a picture from the web with a text below it. A page doesn't wait for its picture.
class UIBulletin : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIBulletin";

    /// One page.
    struct Bulletin {
        int m_iPriority = 0;
        std::string m_sTexture, m_sContent, m_sLink;
    };

    void Initialize() override;
    /// Turns the page, as the button does.
    bool OnUndo() override;
    /// With the server's list of pages.
    void Init(const CJsonValue& entries);

    /// What the picture and the text of a page are copied from.
    Ref<SceneObject> m_goLabel, m_goTexture;
    Ref<ScrollView> m_Scroll;
    Ref<SceneObject> m_Content;
    Ref<Button> m_NextButton;
    Ref<Label> PageNumber;

private:
    static const Type description;

    void LoadTexture(const std::string& url);
    void NextPage();
    void ShowPage(int index);
    /// These put something at that height of the page, and answer how high it is.
    float AddTexture(const Ref<Texture>& texture, const std::string& link, float y);
    float AddLabel(std::string_view text, const std::string& link, float y);
    Ref<SceneObject> AddLinked(const Ref<SceneObject>& original, const std::string& link, float y);

    int m_iIndex = -1;
    List<Bulletin> m_listBulletin;
    Dictionary<std::string, Ref<Texture>> m_dictTexture; ///< by address; nothing while it is on its way
};
