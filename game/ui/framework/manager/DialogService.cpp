#include "game/ui/framework/manager/DialogService.h"

#include "engine/widgets/Widgets.h"
#include "game/platform/MovieManager.h"

DESCRIBE(DialogService, ("private"), m_waitingDialogs)

Ref<SceneObject> DialogService::ShowMessage(const std::string& OK, const std::string& Title, const std::string& Text,
                                            Action fn) {
    const auto fill = [=](WindowDialog& dialog) { dialog.InitMessage(OK, Title, Text, fn); };
    const Ref<Order> order = MakeOrder<WindowDialog>(WindowDialog::Path, eMessage, Turn::alone, fill);
    if (!fn) order->plainMessage = Text;
    return SubmitPastMovie(order);
}

Ref<SceneObject> DialogService::ShowMessageNoTitle(const std::string& OK, const std::string& Text, Action fn) {
    const auto fill = [=](WindowDialog& dialog) { dialog.InitMessage(OK, "", Text, fn); };
    return SubmitPastMovie(MakeOrder<WindowDialog>(WindowDialog::NoTitlePath, eMessage, Turn::atOnce, fill));
}

Ref<SceneObject> DialogService::ShowDialog(const std::string& OK, const std::string& Cancel, const std::string& Title,
                                           const std::string& Text, Action fnOK, Action fnCancel,
                                           const Ref<SceneObject>& parent) {
    const auto fill = [=](WindowDialog& dialog) { dialog.InitDialog(OK, Cancel, Title, Text, fnOK, fnCancel); };
    const Ref<Order> order = MakeOrder<WindowDialog>(WindowDialog::Path, eDialog, Turn::atOnce, fill);
    order->parent = parent;
    return SubmitPastMovie(order);
}

Ref<SceneObject> DialogService::ShowDialogForReName(const std::string& OK, const std::string& Cancel,
                                                    const std::string& Title, const std::string& Text, Action fnOK,
                                                    Action fnCancel, const Ref<SceneObject>& parent) {
    const auto fill = [=](WindowDialog& dialog) { dialog.InitDialog(OK, Cancel, Title, Text, fnOK, fnCancel); };
    const Ref<Order> order = MakeOrder<WindowDialog>(WindowDialog::Path, eDialog + 1, Turn::atOnce, fill);
    order->parent = parent;
    return SubmitPastMovie(order);
}

Ref<SceneObject> DialogService::ShowDialogNoTitle(const std::string& OK, const std::string& Cancel,
                                                  const std::string& Text, Action fnOK, Action fnCancel,
                                                  WindowDialog::DialogSetting setting) {
    const auto fill = [=](WindowDialog& dialog) { dialog.InitDialog(OK, Cancel, "", Text, fnOK, fnCancel, setting); };
    return SubmitPastMovie(MakeOrder<WindowDialog>(WindowDialog::NoTitlePath, eDialog, Turn::atOnce, fill));
}

Ref<SceneObject> DialogService::ShowSpendCoinDialog(const std::string& OK, const std::string& Cancel,
                                                    const std::string& Title, const std::string& Text, Action fnOK,
                                                    Action fnCancel, int CoinType, int amount) {
    const auto fill = [=](WindowDialog& dialog) {
        dialog.InitDialog(OK, Cancel, Title, Text, fnOK, fnCancel);
        dialog.ShowCoinIcon(CoinType, amount);
    };
    return SubmitPastMovie(MakeOrder<WindowDialog>(WindowDialog::Path, eDialog, Turn::atOnce, fill));
}

Ref<SceneObject> DialogService::ShowInputDialog(const std::string& OK, const std::string& Cancel,
                                                const std::string& Title, const std::string& InputText, Action fn,
                                                Callback<void(InputDialog&)> onShown) {
    const auto fill = [=](InputDialog& dialog) {
        dialog.Init(OK, Cancel, Title, InputText, fn);
        onShown.callIfSet(dialog);
    };
    return Submit(MakeOrder<InputDialog>(InputDialog::Path, eDialog, Turn::alone, fill));
}

Ref<SceneObject> DialogService::ShowStartRenameInputDialog(const std::string& OK, const std::string& Cancel,
                                                           const std::string& Title, const std::string& InputText,
                                                           Action fn, Callback<void(InputDialog&)> onShown) {
    const auto fill = [=](InputDialog& dialog) {
        dialog.InitStartRename();
        dialog.Init(OK, Cancel, Title, InputText, fn);
        onShown.callIfSet(dialog);
    };
    return Submit(MakeOrder<InputDialog>(InputDialog::Path, 1, Turn::alone, fill));
}

Ref<SceneObject> DialogService::SubmitPastMovie(const Ref<Order>& order) {
    MovieManager::Instance()->PauseAction({this, [this, order] { Submit(order); }});
    return order->opened;
}

Ref<SceneObject> DialogService::Submit(const Ref<Order>& order) {
    if (!order->parent) order->parent = GetUICamera();
    if (IsTurnOf(*order)) Open(*order);
    else if (!Repeats(*order)) m_waitingDialogs.add(order);
    return order->opened;
}

void DialogService::OpenWaitingDialogs() {
    m_waitingDialogs.removeIf([](const Ref<Order>& order) { return !order->parent; });
    for (int i = 0; i < m_waitingDialogs.size(); ++i)
        if (IsTurnOf(*m_waitingDialogs[i])) return Open(*m_waitingDialogs.removeAt(i));
}

bool DialogService::IsTurnOf(const Order& order) const {
    return CheckOpenWindow_(order.path) && (order.turn == Turn::atOnce || !GetWindow(order.path));
}

bool DialogService::Repeats(const Order& order) const {
    if (order.plainMessage.empty()) return false;
    const Ref<WindowDialog> shown = GetWindow<WindowDialog>();
    const auto saysTheSame = [&order](const Ref<Order>& other) { return other->plainMessage == order.plainMessage; };
    return (shown && shown->Text->text() == order.plainMessage) || m_waitingDialogs.findIf(saysTheSame);
}

// The newest dialog gets the back key, so it must also be the one that is seen and touched.
void DialogService::Open(Order& order) {
    int depth = mDepth() + order.zOrder;
    int sortingOrder = order.path == InputDialog::Path ? 0 : frontSortingOrder;
    for (const Ref<CUIWindow>& other : Windows()) {
        const bool isDialog = other.as<WindowDialog>() || other.as<InputDialog>();
        // Some twenty windows on each other reach as far up as the dialogs.
        depth = std::max(depth, other->m_Panel->depth() + (isDialog ? 0 : mDepthBuffer));
        if (!isDialog) continue;
        sortingOrder = std::max(sortingOrder, other->m_Panel->sortingOrder());
    }

    order.opened = ShowWindow(order.path, ShowWindowParam::eNone, order.parent);
    if (!order.opened) return;
    CUIWindow& window = *order.opened->get<CUIWindow>();
    window.m_Panel->setDepth(depth);
    if (sortingOrder != 0) window.m_Panel->setSortingOrder(sortingOrder);
    order.fill(window);
}
