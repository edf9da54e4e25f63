#include "pages/dialogs/page_print_host.h"
#include "core/async/question.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/settings/printer_setup_form.h"
#include "pages/shell/navigation.h"
#include "pages/shell/user_interface.h"
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

// Ends once it is so, which may be the case after this signal, or when the sender has gone.
template <class Sender, class Signal>
Task<> until(Sender *sender, Signal signal, std::function<bool()> isSo)
{
    const auto wait = [&](std::unique_ptr<Question> answer) {
        if (!sender || isSo())
            return;
        Question *question = answer.release();
        question->setParent(sender);
        QObject::connect(sender, signal, question, [question, isSo] {
            if (!isSo())
                return;
            question->answer({});
            question->deleteLater();
        });
    };
    co_await ::ask(wait);
}

// In which the person is; nothing when they are at a page.
QQuickItem *openDialog(const QQuickWindow *window)
{
    QQuickItem *item = window ? window->activeFocusItem() : nullptr;
    while (item && !item->inherits("QQuickPopupItem"))
        item = item->parentItem();
    return item;
}

class Host : public PrintHost {
public:
    explicit Host(const QObject *page) : m_page(itemOf(page))
    {
        for (QQuickItem *around = m_page; around; around = around->parentItem())
            if (qmlContext(around))
                m_window = around;
        m_dialog = m_page ? openDialog(m_page->window()) : nullptr;
    }

    void tell(const QString &message) override { showToast(m_window, message, ToastKind::Success); }
    bool tellProblem(const QString &problem) override
    {
        showToast(m_window, problem, ToastKind::Error);
        return m_window && m_window->window() && m_window->window()->isVisible();
    }
    bool isShown() const override { return m_page; }

    // Slips fail while the next guest is served: whoever takes a payment isn't interrupted.
    Task<std::optional<PrintQuestion::Answer>> ask(PrintQuestion question) override
    {
        const auto mayAsk = [this] {
            const QQuickItem *dialog = m_page ? openDialog(m_page->window()) : nullptr;
            return !dialog || dialog == m_dialog;
        };
        while (!mayAsk())
            co_await until(m_page->window(), &QQuickWindow::activeFocusItemChanged, mayAsk);
        const QVariantMap texts{{"title", question.title}, {"cancelLabel", question.dismiss.value_or(QStringLiteral("Not now"))}};
        const auto answer = co_await askForm<int>(inSight(), QStringLiteral("PrintDialog"), new PrintForm(std::move(question)), texts);
        co_return answer ? std::optional(PrintQuestion::Answer(*answer)) : std::nullopt;
    }

    Task<bool> addPrinter(PrinterRole role) override
    {
        const SignedIn *now = providersOf(m_page).get<SessionController>()->whoIsSignedIn();
        co_return now && co_await showPrinterForm(inSight(), now->restaurantId, {}, role);
    }

    // On the desktop the dialog has opened their settings. This ends once the person has come back to the page, or it has gone.
    Task<> showPrinters() override
    {
        Providers &providers = providersOf(m_page);
        const SignedIn *now = providers.get<SessionController>()->whoIsSignedIn();
        if (now && providers.get<UserInterface>()->isTouch()) {
            const auto navigation = providers.get<Navigation>();
            navigation->push(QStringLiteral("PrintersPage"), {{"restaurantId", now->restaurantId}});
            auto *printers = navigation->host()->property("currentItem").value<QQuickItem *>();
            co_return co_await until(printers, &QQuickItem::visibleChanged, [] { return false; });   // it is deleted when it closes
        }
        co_await until(m_page.get(), &QQuickItem::visibleChanged, [page = m_page] { return page->isVisible(); });
    }

private:
    // The page, or what is open in its place.
    QQuickItem *inSight() const
    {
        QQuickItem *item = m_page;
        while (item && item != m_window && !(item->isVisible() && qmlContext(item)))
            item = item->parentItem();
        return item;
    }

    QPointer<QQuickItem> m_page, m_window, m_dialog;   // the last: from which it prints, if it is one
};

}

std::shared_ptr<PrintHost> pagePrintHost(const QObject *page)
{
    return std::make_shared<Host>(page);
}

TILLORA_QML_TYPE("Tillora.Pages", PrintForm)
#include "moc_page_print_host.cpp"
