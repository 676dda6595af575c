#pragma once
#include "game/foundation/Singleton.h"
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/framework/ShowWindowParam.h"

class CUIManager;

/// The window manager's first topic: the stack of open windows, and all that follows from it. From back to front lie
/// the lobby's background, the windows `mDepthBuffer` apart with the shared mask just under one of them, and the layers
/// of `ZOrder`. The bars belong to the scene and are driven through callbacks.
class WindowStack : public Singleton<CUIManager> {
public:
    /// The layers that float over the stack, as offsets from `mDepth`.
    enum ZOrder {
        eMarquee = -5,
        eAVG = 296,
        eReward = 297,
        eLoading = 298,
        eMessage = 299,
        eDialog = 300,
        eTip = 600,
        eConnect = 700,
        eAlert = 701,
    };
    /// Shows or hides a bar for the window of that depth.
    using BarCallback = Callback<void(bool show, int depth)>;

    static constexpr int mDepthBuffer = 15;
    /// How far a window without models stands toward the camera.
    static constexpr int m3DBuffer = 1000;
    /// The sorting order of panels that are drawn over the battle's HUD and over models.
    static constexpr int frontSortingOrder = 7;

    // Opening. The answer is nothing when the path is refused, and when the template is missing or broken, which is
    // logged. Without a parent the window goes below the UI camera.

    /// Opens `T::Path`.
    template<std::derived_from<CUIWindow> T>
    Ref<T> ShowWindow(ShowWindowParam param, const Ref<SceneObject>& parent = nullptr) {
        const Ref<SceneObject> window = ShowWindow(T::Path, param, parent);
        return window ? window->get<T>() : nullptr;
    }
    Ref<SceneObject> ShowWindow(std::string_view path, ShowWindowParam param, const Ref<SceneObject>& parent = nullptr);
    /// This form also refuses a path that is anywhere on the stack. The top bar comes with the side menu.
    Ref<SceneObject> ShowWindow(std::string_view path, bool mask = true, bool backBtn = true, bool topFrame = true,
                                bool has3DObject = false);
    /// A number would pass for `mask`.
    void ShowWindow(std::string_view path, int param) = delete;
    /// A path can't be opened on top of itself, nor while its last window is closing; the message dialog's can.
    bool CheckOpenWindow_(std::string_view path) const;
    /// Nothing, and an error with the path, when that is no window's template.
    static Ref<SceneObject> LoadWindowTemplate(std::string_view path);

    // The stack

    /// The topmost one of that path.
    Ref<CUIWindow> GetWindow(std::string_view path) const;
    template<std::derived_from<CUIWindow> T> Ref<T> GetWindow() const { return GetWindow(T::Path).template as<T>(); }
    Ref<CUIWindow> LastWindow() const { return m_listWindow.empty() ? nullptr : m_listWindow.back(); }
    /// The top window's path, its object's name and its panel's depth; empty or 0 without one.
    std::string LastPath() const;
    std::string GetUIName() const;
    int lastWindowDepth() const;
    /// Has every open window write its texts anew; those that a template binds to a key follow by themselves.
    void RefreshAllWindows() {
        for (const Ref<CUIWindow>& window : List(m_listWindow)) window->RefreshUI();
    }
    int getWindowCount() const { return m_listWindow.size(); }
    /// Opening a window replaces the top one when both are of one group other than 0.
    static int GetUIGroup(std::string_view path);

    /// Hides the top window unless it has that path or is a dialog.
    void HideLastWindow(std::string_view path = {});
    /// Brings back the top window, which may have hidden for one that then didn't open.
    void ShowLastWindow();
    /// Takes the top window away at once, without its close actions.
    void CloseLastWindow();
    /// These two only change the list.
    void RemoveWindow(const Ref<CUIWindow>& ui) { m_listWindow.remove(ui); }
    void Clear();

    // Layers and bars

    /// The depth of the first window.
    static int mDepth();
    /// Makes the background in the lobby, and nowhere else.
    void ShowBackground();
    /// A depth of -1 stands for the top window's.
    void ShowTopFrame(bool showframe, int depth = -1);
    void ShowMenu(bool showmenu, int depth = -1);
    /// Put the panels of `m_listpanel` behind the mask, and in front of the masked window.
    void HideTopZshift() { ShiftBars(-1); }
    void ShowTopZshift() { ShiftBars(2); }
    /// Raises a bar above the window of that depth, or lowers it behind that window's mask.
    static void SetPanelDepth(const Ref<Panel>& panel, bool show, int depth);

    Ref<SceneObject> UIRoot();
    void SetUIRoot(const Ref<SceneObject>& root);
    /// What windows, overlays and tips go below; nothing in a scene without an interface.
    Ref<SceneObject> GetUICamera();

    BarCallback m_fnShowTopFrame, m_fnShowBackButton, m_fnShowMenu;
    /// Runs when the last window has closed.
    Action m_fnLastWindow;
    /// Runs for the next window that opens, and is then cleared.
    Callback<void(const Ref<CUIWindow>&)> m_fnWindowCreated;
    List<Ref<Panel>> m_listpanel;

protected:
    /// The open windows, from the bottom up.
    const List<Ref<CUIWindow>>& Windows() const { return m_listWindow; }

private:
    static const Type description;

    void Push(CUIWindow& window, ShowWindowParam param);
    /// False when the window's own code has failed.
    bool Start(CUIWindow& window);
    void OnWindowClosed(CUIWindow& window);
    void OnWindowDestroyed(CUIWindow& window);
    void Unlink(CUIWindow& window);

    void ShowBarsFor(const CUIWindow& window, int depth);
    void ShiftBars(int fromMask);
    void ShowMask_();
    void PutMaskUnder(const CUIWindow& window);
    void RemoveMaskAndBackground();

    List<Ref<CUIWindow>> m_listWindow;
    List<std::string> m_ClosingWindow;
    /// The place on the stack, from 1, from which the side menu stays hidden; 0 for none.
    int m_iBlockMenuIndex = 0;
    Ref<SceneObject> m_uiMask, m_uiBackground;
    Ref<SceneObject> mUIRoot, cameraui;
};
