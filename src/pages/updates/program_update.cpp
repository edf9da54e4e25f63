/*
 * Joins two sources of updates, the Windows updater and the store, into one set of properties for
 * the interface. start() fetches both and passes on their signals; the getters keep no copy and
 * work out each answer from the current state. Before start() they answer false, empty or 0, while
 * later() and install() need it to have run.
 */
#include "pages/updates/program_update.h"
#include "core/widgets/qml_type.h"
#include "features/updates/store_update.h"
#include "features/updates/windows_update_controller.h"

TILLORA_QML_TYPE("Tillora.Pages", ProgramUpdate)

void ProgramUpdate::start()
{
    m_update = providers().get<WindowsUpdateController>();
    m_store = providers().get<UpdateController>();
    connect(m_update.get(), &WindowsUpdateController::changed, this, &ProgramUpdate::changed);
    connect(m_store.get(), &UpdateController::changed, this, &ProgramUpdate::changed);
    emit changed();
}

// m_store is set after m_update, so testing it covers both. If both sources require an update, the
// Windows one wins, and install() follows the same choice.
bool ProgramUpdate::isForStore() const { return m_store && m_store->isRequired() && !m_update->state().required; }
bool ProgramUpdate::isRequired() const { return m_update && (m_update->state().required || isForStore()); }
bool ProgramUpdate::isOffered() const { return m_update && m_update->state().release && !isRequired(); }
QString ProgramUpdate::problem() const { return m_update ? m_update->state().problem : QString(); }
bool ProgramUpdate::isBusy() const { return m_update && m_update->state().isBusy(); }
double ProgramUpdate::progress() const { return m_update ? m_update->state().progress.value_or(0) : 0; }

QString ProgramUpdate::title() const
{
    return isOffered() ? "Tillora " + m_update->state().release->version + " is ready" : QString();
}

QString ProgramUpdate::detail() const
{
    // A problem takes the place of the release notes, and is told even when nothing is on offer.
    if (!isOffered() || !problem().isEmpty())
        return problem();
    return m_update->state().release->notes.value_or(QStringLiteral("Tillora closes for a moment while it updates. Windows asks to allow it."));
}

QString ProgramUpdate::whyRequired() const
{
    return QStringLiteral("This version of Tillora is no longer supported. Update to the latest version to keep billing. Your bills and menu stay on this %1.")
        .arg(isForStore() ? "phone" : "PC");
}

void ProgramUpdate::later() { m_update->later(); }
void ProgramUpdate::install() { launch(isForStore() ? m_store->updateNow() : m_update->install()); }

#include "moc_program_update.cpp"
