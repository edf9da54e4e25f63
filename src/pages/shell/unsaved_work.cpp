#include "pages/shell/unsaved_work.h"
#include "core/widgets/page_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include <QQuickItem>
#include <QWindow>

// Of every page, also in places that are out of sight. Items that a loader or a view has made have no parent but the one they stand in.
static void collect(const QObject &object, QStringList &unsaved)
{
    if (object.inherits("QQuickPopup") && !object.property("visible").toBool())
        return;                              // a closed dialog is done with
    if (const auto *page = qobject_cast<const PageController *>(&object))
        unsaved << page->unsavedWork();
    for (const QObject *child : object.children())
        collect(*child, unsaved);
    const auto *item = qobject_cast<const QQuickItem *>(&object);
    for (const QQuickItem *child : item ? item->childItems() : QList<QQuickItem *>())
        if (!child->parent())
            collect(*child, unsaved);
}

Task<bool> mayLoseUnsavedWork(QWindow &window)
{
    QStringList unsaved;
    collect(window, unsaved);
    unsaved.removeAll(QString());
    unsaved.removeDuplicates();
    if (unsaved.isEmpty())
        co_return true;
    window.setVisible(true);                 // it may have been closed to the tray
    const auto *lock = window.findChild<QQuickItem *>("lock");
    const QObject *page = lock && lock->isVisible() ? lock : providersOf(&window).get<Navigation>()->host();
    co_return co_await askToConfirm(page, {.title = "Close without saving?", .message = unsaved.join('\n'), .confirmLabel = "Close",
                                           .cancel = "Keep editing", .danger = true});
}
