#pragma once
#include "game/ui/framework/InputDialog.h"
#include "game/ui/framework/WindowDialog.h"
#include "game/ui/framework/manager/WindowStack.h"

/// The window manager's message, confirm and input dialogs.
///
/// Texts are localised already, and an empty button text stands for the usual one. A button first starts the dialog's
/// closing and then runs its action, once. Each operation answers the dialog's object, or nothing when the dialog comes
/// later: under a movie, or when it has to wait its turn. Waiting dialogs go with their scene, as open ones do.
class DialogService : public WindowStack {
public:
    /// Waits while a message or confirm dialog is open. One without an action isn't shown twice in a row.
    Ref<SceneObject> ShowMessage(const std::string& OK, const std::string& Title, const std::string& Text,
                                 Action fn = {});
    Ref<SceneObject> ShowMessageNoTitle(const std::string& OK, const std::string& Text, Action fn = {});

    /// Opens on top of other dialogs. The back key cancels it.
    Ref<SceneObject> ShowDialog(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                const std::string& Text, Action fnOK, Action fnCancel = {},
                                const Ref<SceneObject>& parent = nullptr);
    /// Lies above the input dialog that asked for the name.
    Ref<SceneObject> ShowDialogForReName(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                         const std::string& Text, Action fnOK, Action fnCancel = {},
                                         const Ref<SceneObject>& parent = nullptr);
    Ref<SceneObject> ShowDialogNoTitle(const std::string& OK, const std::string& Cancel, const std::string& Text,
                                       Action fnOK, Action fnCancel = {}, WindowDialog::DialogSetting setting = {});
    Ref<SceneObject> ShowSpendCoinDialog(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                         const std::string& Text, Action fnOK, Action fnCancel, int CoinType,
                                         int amount);

    /// Waits while another input dialog is there. `onShown` gets the dialog whenever it comes.
    Ref<SceneObject> ShowInputDialog(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                     const std::string& InputText, Action fn,
                                     Callback<void(InputDialog&)> onShown = {});
    /// For the player's first name: it can't be cancelled.
    Ref<SceneObject> ShowStartRenameInputDialog(const std::string& OK, const std::string& Cancel,
                                                const std::string& Title, const std::string& InputText, Action fn,
                                                Callback<void(InputDialog&)> onShown = {});

protected:
    enum class Turn {
        atOnce, ///< as soon as its path may be opened
        alone,  ///< when no window of its path is open
    };

    /// A dialog that is to be opened.
    struct Order final : Object {
        Order(std::string_view path, int zOrder, Turn turn, Callback<void(CUIWindow&)> fill)
            : path(path), zOrder(zOrder), turn(turn), fill(std::move(fill)) {}

        const std::string path;
        const int zOrder;
        const Turn turn;
        const Callback<void(CUIWindow&)> fill;
        Ref<SceneObject> parent;
        std::string plainMessage; ///< the text of a message without an action
        Ref<SceneObject> opened;
    };

    template<class T, class F> static Ref<Order> MakeOrder(std::string_view path, int zOrder, Turn turn, F fill) {
        const auto fillAsT = [fill](CUIWindow& window) { fill(dynamic_cast<T&>(window)); };
        return make<Order>(path, zOrder, turn, Callback<void(CUIWindow&)>{nullptr, fillAsT});
    }
    /// Opens the dialog or lets it wait: now, or once the movie that plays has paused.
    Ref<SceneObject> Submit(const Ref<Order>& order);
    Ref<SceneObject> SubmitPastMovie(const Ref<Order>& order);
    void OpenWaitingDialogs();

private:
    static const Type description;

    bool IsTurnOf(const Order& order) const;
    bool Repeats(const Order& order) const;
    void Open(Order& order);

    List<Ref<Order>> m_waitingDialogs;
};
