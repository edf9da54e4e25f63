/*
 * Tries to open a link outside the program and runs a fallback if that fails: an error toast, or a
 * copied text with a notice. Both ways go through one coroutine, launched without waiting for it.
 */
#include "pages/dialogs/links.h"
#include "core/widgets/page_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "platform/opening.h"
#include <QClipboard>
#include <QGuiApplication>

// The page may be a sheet that closes meanwhile.
static Task<> open(QPointer<const QObject> page, QUrl link, std::function<void(const QObject *page)> otherwise)
{
    // Looked up before the wait, since page may be null afterwards and the fallback still needs
    // something to show its toast on.
    const QPointer<const QObject> host(providersOf(page).get<Navigation>()->host());
    if (!co_await openLink(link))
        otherwise(page ? page : host);
}

void openOrSay(const QObject *page, const QUrl &link, const QString &missing)
{
    launch("Opening a link", open(page, link, [missing](const QObject *now) { showToast(now, missing, ToastKind::Error); }));
}

void openOrCopy(const QObject *page, const QUrl &link, const QString &text, const QString &notice)
{
    const auto copy = [text, notice](const QObject *now) {
        QGuiApplication::clipboard()->setText(text);
        showToast(now, notice);
    };
    launch("Opening a link", open(page, link, copy));
}
