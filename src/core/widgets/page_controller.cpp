/*
 * Links page controllers to their QML engine, which carries the till's services and the way to
 * show failures as dynamic properties. A controller starts and fetches when its page is complete,
 * then fetches again when the page or the application comes back to the front.
 */
#include "core/widgets/page_controller.h"
#include <QGuiApplication>
#include <QPointer>
#include <QQmlEngine>
#include <QQuickItem>

static const char *const propertyName = "providers";
static const char *const failuresName = "showFailures";
Q_DECLARE_METATYPE(ShowFailure)

void serveScreens(QQmlEngine &engine, Providers &providers)
{
    engine.setProperty(propertyName, QVariant::fromValue<QObject *>(&providers));
}

// A part of a controller, such as the cart of the counter, isn't made by the engine itself.
Providers &providersOf(const QObject *screenObject)
{
    for (const QObject *object = screenObject; object; object = object->parent())
        if (const QQmlEngine *engine = qmlEngine(object))
            return providersOf(*engine);
    qFatal("This object belongs to no screen.");
}

Providers &providersOf(const QQmlEngine &engine)
{
    auto *providers = qobject_cast<Providers *>(engine.property(propertyName).value<QObject *>());
    if (!providers)
        qFatal("This page was made by an engine that serves no till.");
    return *providers;
}

QQuickItem *itemOf(const QObject *screenObject)
{
    // The nearest item decides: if it is in no window, its parents aren't asked.
    for (auto *object = const_cast<QObject *>(screenObject); object; object = object->parent())
        if (auto *item = qobject_cast<QQuickItem *>(object))
            return item->window() ? item : nullptr;
    return nullptr;
}

void showFailures(QQmlEngine &engine, ShowFailure show)
{
    engine.setProperty(failuresName, QVariant::fromValue(std::move(show)));
}

void PageController::componentComplete()
{
    start();
    fetch();
    // Right now the item may have no window yet, and followView() would give up without connecting
    // anything.
    QMetaObject::invokeMethod(this, &PageController::followView, Qt::QueuedConnection);      // once it shows for the first time
}

bool PageController::isHidden() const
{
    // False until followView() has found the page.
    return m_page && !m_page->isVisible();
}

void PageController::followView()
{
    QQuickItem *item = itemOf(this);
    if (!item)
        return;
    m_page = item;
    // Both signals lead here and both conditions must hold: a page that shows while the
    // application is inactive fetches once that is active again.
    const auto look = [this, item] {
        const bool isThere = item->window() && item->isVisible();            // Qt also calls an item visible that has just left its page
        if (isThere && qGuiApp->applicationState() == Qt::ApplicationActive)
            fetch();
    };
    connect(item, &QQuickItem::visibleChanged, this, look);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, look);
}

void PageController::launch(Task<> work)
{
    // The work may end after the page is gone, so the message goes through a QPointer.
    const auto show = [page = QPointer(this)](const QString &message) {
        if (page)
            qmlEngine(page)->property(failuresName).value<ShowFailure>()(page, message);
    };
    ::launch(show, std::move(work));
}

#include "moc_page_controller.cpp"
