/*
 * Lets somebody choose which stations a KOT printer serves and saves the choice.
 * chooseKotStations() reads the rules in one transaction, shows the form, and writes in a second
 * one if an answer came. Throughout the form an empty optional means all stations that are left,
 * while a set, even one without members, means just those in it.
 */
#include "pages/settings/kot_stations_form.h"
#include "core/widgets/qml_type.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_setup.h"

Task<> chooseKotStations(const QObject *page, QString restaurantId, PrinterConfig printer)
{
    const QPointer<const QObject> asking = page;
    const auto database = providersOf(page).get<SessionDatabase>();
    const auto read = [=](Tx &tx) { return PrinterFormRules::read(tx, restaurantId, printer, printer.role); };
    const PrinterFormRules rules = co_await database->transaction(read);
    const QVariantMap texts{{"subtitle", "KOTs from these stations print on " + printer.name}};
    const auto changed = co_await askForm<PrinterConfig>(asking, "KotStationsDialog", new KotStationsForm(rules), texts);
    if (!changed)
        co_return;
    // Only the id and the stations are taken from the answer. They are applied to the printers
    // handed over when saving, not to those read before the dialog opened.
    const auto assign = [changed = *changed](const Printers &printers) { return assignStations(printers, changed.id, changed.stationIds); };
    const auto save = [=, menu = rules.menu](Tx &tx) { changeRouting(tx, restaurantId, menu, assign); };
    co_await database->transaction(save);
}

KotStationsForm::KotStationsForm(PrinterFormRules rules) : m_rules(std::move(rules)), m_form{.stations = m_rules.initialStations()}
{
}

QVariantList KotStationsForm::stations() const
{
    QVariantList stations;
    // With a single station there is nothing to divide, so the list stays empty.
    if (m_rules.role != PrinterRole::Kot || m_rules.menu.stations.size() < 2)
        return stations;
    for (const Station &station : m_rules.menu.sortedStations())
        stations << QVariantMap{{"id", station.id}, {"name", station.name}};
    return stations;
}

void KotStationsForm::setTakesAll(bool all)
{
    // Without this return, setting false a second time would replace the stations already picked
    // with the unclaimed ones.
    if (all == takesAll())
        return;
    m_form.stations = all ? std::nullopt : std::optional(m_rules.unclaimedStations());
    m_problem.clear();
    emit changed();
}

QStringList KotStationsForm::taken() const
{
    // Taking all also gives an empty list here; takesAll() tells it from a choice of none.
    const StationIds ids = m_form.stations.value_or(StationIds());
    return {ids.begin(), ids.end()};
}

void KotStationsForm::take(const QString &stationId, bool taken)
{
    // Call this only while takesAll() is false, since otherwise the optional holds no set to
    // change.
    if (taken)
        m_form.stations->insert(stationId);
    else
        m_form.stations->erase(stationId);
    m_problem.clear();
    emit changed();
}

QString KotStationsForm::stationsHint() const
{
    if (takesAll())
        return allStationsText();
    const QStringList moving = m_rules.moving(m_form.stations);
    return moving.isEmpty() ? QString() : "Moves here: " + moving.join(", ") + '.';
}

QString KotStationsForm::allStationsText() const
{
    return m_rules.catchAll() ? m_rules.allStationsText() : QStringLiteral("Every station without a printer of its own, including stations you add later.");
}

QVariant KotStationsForm::answer() const
{
    // Starts from the printer being edited, so everything but its stations stays as it was. There
    // must be one.
    PrinterConfig printer = *m_rules.edited;
    printer.stationIds = m_rules.checkedStations(m_form.stations);
    return QVariant::fromValue(printer);
}

void KotStationsForm::save()
{
    // A refused choice sends no answer, so the dialog keeps its form and shows the reason.
    try {
        emit answered(answer());
    } catch (const ValidationException &wrong) {
        m_problem = wrong.message;
        emit changed();
    }
}

TILLORA_QML_TYPE("Tillora.Pages", KotStationsForm)
#include "moc_kot_stations_form.cpp"
