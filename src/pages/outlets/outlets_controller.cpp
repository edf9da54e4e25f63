/*
 * Lists the owner's outlets and switches which of them are kitchens. The rows and the line about
 * the shared menu are built from OutletsRepository whenever they are read, so the page keeps no
 * copy, and the repository's changed signal leads to update(). Loading and saving are coroutines
 * that hold a QPointer to the page, because it can be closed while they wait. A failed load leaves
 * a message in m_error, whereas a failed save is thrown on to launch().
 */
#include "pages/outlets/outlets_controller.h"
#include "core/widgets/qml_type.h"
#include "features/outlets/outlets_repository.h"

void OutletsController::start()
{
    connect(providers().get<OutletsRepository>().get(), &OutletsRepository::changed, this, &OutletsController::update);
}

void OutletsController::refresh()
{
    launch(load(this));
}

Task<> OutletsController::load(QPointer<OutletsController> self)
{
    const auto loading = during(self, &OutletsController::m_loading);
    QString error;
    try {
        co_await self->providers().get<OutletsRepository>()->loadOwned();
    } catch (...) {
        error = messageOf(std::current_exception()) + " Outlets need the internet.";
    }
    // The page may have been closed during the wait. After a successful load the text is empty,
    // which clears the message of an earlier failure.
    if (self)
        self->m_error = error;
}

QString OutletsController::sharedMenu() const
{
    // Without loaded outlets, or with a master that isn't among them, the general sentence at the
    // end is used.
    if (const auto &owned = providers().get<OutletsRepository>()->owned()) {
        const SharedMenu &menu = owned->chain.menu;
        const auto master = std::ranges::find(owned->outlets, menu.master, &Outlet::id);
        if (master != owned->outlets.end())
            return QStringLiteral("From %1 to %2 outlet%3").arg(master->name).arg(menu.followers.size()).arg(QLatin1String(menu.followers.size() == 1 ? "" : "s"));
    }
    return QStringLiteral("Keep every outlet's menu in step with one master menu");
}

QVariantList OutletsController::outlets() const
{
    QVariantList rows;
    const auto &owned = providers().get<OutletsRepository>()->owned();
    for (const Outlet &outlet : owned ? owned->outlets : QList<Outlet>())
        rows << QVariantMap{{"id", outlet.id}, {"text", outlet.name}, {"kitchen", owned->chain.kitchens.contains(outlet.id)},
                            {"help", (outlet.gstin ? "GSTIN " + *outlet.gstin : QStringLiteral("No GSTIN")) + (outlet.id == m_restaurantId ? " · this outlet" : "")}};
    return rows;
}

void OutletsController::setKitchen(const QString &outletId, bool isKitchen)
{
    // The list of kitchens is replaced as a whole, so two saves at once could undo each other.
    if (!m_saving)
        launch(save(this, outletId, isKitchen));
}

// All of them are sent, also those that another device has switched on meanwhile.
Task<> OutletsController::save(QPointer<OutletsController> self, QString outletId, bool isKitchen)
{
    const auto saving = during(self, &OutletsController::m_saving);
    const auto repository = self->providers().get<OutletsRepository>();
    std::exception_ptr failure;
    try {
        // Read anew because the list that is sent replaces the stored one. With A stored and B
        // added elsewhere, switching C on sends A, B and C.
        co_await repository->loadOwned();
        QStringList kitchens = repository->owned()->chain.kitchens;
        // Taken out first in both cases, so that switching on a kitchen that is already one
        // doesn't list it twice.
        kitchens.removeAll(outletId);
        if (isKitchen)
            kitchens << outletId;
        co_await repository->setKitchens(kitchens);
    } catch (...) {
        failure = std::current_exception();
    }
    if (!failure)
        co_return;
    if (self)
        self->refresh();                     // the server may have taken it all the same
    std::rethrow_exception(failure);
}

TILLORA_QML_TYPE("Tillora.Pages", OutletsController)
#include "moc_outlets_controller.cpp"
