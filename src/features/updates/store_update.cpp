/*
 * Opens the store page of the program and remembers whether an update is required. The controller
 * leaves the opening to its backend and tells listeners only when the flag really changes.
 */
#include "features/updates/store_update.h"
#include "platform/opening.h"

static const QString page = QStringLiteral("details?id=com.vantrel.tillora");

std::shared_ptr<UpdateBackend> UpdateBackend::build(Providers &)
{
    return std::make_shared<PlayUpdateBackend>();
}

Task<> PlayUpdateBackend::openStore()
{
    // The web page is the fallback for when the market link can't be opened.
    if (!co_await openLink(QUrl("market://" + page)))
        co_await openLink(QUrl("https://play.google.com/store/apps/" + page));
}

std::shared_ptr<UpdateController> UpdateController::build(Providers &providers)
{
    return std::make_shared<UpdateController>(providers.get<UpdateBackend>());
}

void UpdateController::setRequired(bool required)
{
    if (std::exchange(m_required, required) != required)
        emit changed();
}

Task<> UpdateController::updateNow()
{
    // Keeps the controller alive until the store has been opened.
    const auto self = shared_from_this();
    co_await m_backend->openStore();
}

#include "moc_store_update.cpp"
