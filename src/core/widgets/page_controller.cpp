#include "core/widgets/page_controller.h"
#include <QPointer>
#include <QQmlEngine>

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

void showFailures(QQmlEngine &engine, ShowFailure show)
{
    engine.setProperty(failuresName, QVariant::fromValue(std::move(show)));
}

void PageController::launch(Task<> work)
{
    const auto show = [page = QPointer(this)](const QString &message) {
        if (page)
            qmlEngine(page)->property(failuresName).value<ShowFailure>()(page, message);
    };
    ::launch(show, std::move(work));
}

#include "moc_page_controller.cpp"
