/*
 * Shows a form for one printer and saves what was filled in within a database transaction. Each
 * edit goes into m_form and emits changed(), and answer() builds the finished config from m_form
 * through the rules. Printers to pick from come from look(), which numbers its search and launches
 * findChoices() in the background; the result is kept only if no later search has begun. Switching
 * the kind or coming back to the app while Bluetooth is chosen starts that search again.
 */
#include "pages/settings/printer_setup_form.h"
#include "core/async/on_worker.h"
#include "core/widgets/qml_type.h"
#include "features/printing/printer_setup.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include "platform/bluetooth.h"
#include <QGuiApplication>

Task<std::optional<PrinterConfig>> showPrinterForm(const QObject *page, QString restaurantId, std::optional<PrinterConfig> printer, PrinterRole role,
                                                   std::optional<StationIds> stations)
{
    // All that is needed from the page is taken before the first co_await, since the page may be
    // gone when the coroutine resumes.
    const QPointer<const QObject> asking = page;
    const auto database = providersOf(page).get<SessionDatabase>();
    const bool isTouch = providersOf(page).get<UserInterface>()->isTouch();
    const auto read = [=](Tx &tx) { return PrinterFormRules::read(tx, restaurantId, printer, role); };
    PrinterFormRules rules = co_await database->transaction(read);
    rules.preset = stations;
    rules.asksForStations = !isTouch;            // a sheet of its own does
    const auto filled = co_await askForm<PrinterConfig>(asking, "PrinterDialog", new PrinterSetupForm(rules), {{"title", rules.title()}});
    // Without an answer nothing is written and the caller gets an empty optional. With one, it is
    // saved even if the page has closed meanwhile.
    if (filled) {
        const auto save = [=](Tx &tx) { savePrinter(tx, restaurantId, *filled); };
        co_await database->transaction(save);
    }
    co_return filled;
}

QString printerKindHere(Providers &providers, PrinterKind kind)
{
    return kind == PrinterKind::Windows && !providers.get<UserInterface>()->isTouch() ? QStringLiteral("Installed on this PC") : printerKindLabel(kind);
}

// A printer being edited starts with m_keepsAutoCut set, so another paper width leaves its stored
// cutter setting alone.
PrinterSetupForm::PrinterSetupForm(PrinterFormRules rules)
    : KotStationsForm(std::move(rules)), m_keepsAutoCut(m_rules.edited.has_value())
{
    m_form.kind = m_rules.initialKind();
    m_form.autoCut = m_rules.initialAutoCut();
    if (!m_rules.edited)
        return;
    const PrinterConfig &printer = *m_rules.edited;
    // A network address goes into the typed field. Any other address counts as picked only if the
    // form opens on the printer's own kind, as it means nothing among the choices of another.
    if (printer.kind == PrinterKind::Network)
        m_form.address = printer.address;
    else if (printer.kind == m_form.kind)
        m_form.picked = printer.address;
    m_form.paperMm = printer.paperMm;
    m_form.nativeQr = printer.nativeQr;
}

QVariantList PrinterSetupForm::kinds() const
{
    QVariantList kinds;
    for (const PrinterKind kind : availablePrinterKinds)
        kinds << QVariantMap{{"value", int(kind)}, {"text", printerKindHere(providers(), kind)}};
    return kinds;
}

void PrinterSetupForm::setKind(int kind)
{
    if (kind == this->kind())
        return;
    // What was picked and found belongs to the old kind, so both go before the new search. The
    // typed address stays for a return to the network kind.
    m_form.kind = PrinterKind(kind);
    m_form.picked.reset();
    m_choices.clear();
    look();
}

void PrinterSetupForm::setAddress(const QString &address)
{
    m_form.address = address;
    m_problem.clear();
    emit changed();
}

QString PrinterSetupForm::addressError() const
{
    // m_problem does not say which field it is about, so the address is checked again: if that
    // throws, the problem is shown at the address, otherwise this stays empty.
    try {
        if (isTyped() && !m_problem.isEmpty())
            PrinterFormRules::checkedAddress(m_form);
    } catch (const ValidationException &) {
        return m_problem;
    }
    return {};
}

QVariantList PrinterSetupForm::choices() const
{
    QVariantList choices;
    bool hasPrinters = false, hasOthers = false;
    for (const PrinterChoice &choice : m_choices) {
        hasPrinters |= choice.isPrinter;
        // Only the first device that is no printer carries a heading. For a printer A and others B
        // and C, B gets "Other Bluetooth devices" and A and C get none. This relies on printers
        // coming first in m_choices.
        const bool isFirstOther = !choice.isPrinter && !std::exchange(hasOthers, true);
        const QString group = !isFirstOther ? "" : hasPrinters ? "Other Bluetooth devices" : "None of these looks like a printer. Pick yours if it is here.";
        choices << QVariantMap{{"value", choice.address}, {"text", choice.label}, {"help", choice.address == choice.label ? QString() : choice.address},
                               {"icon", choice.isPrinter ? "printer" : "bluetooth"}, {"tag", choice.isRecent ? "Recently used" : ""}, {"group", group}};
    }
    return choices;
}

void PrinterSetupForm::pick(const QString &address)
{
    m_form.picked = address;
    m_problem.clear();
    emit changed();
}

QString PrinterSetupForm::noChoice() const
{
    if (!m_choices.isEmpty())
        return {};
    if (m_looking)
        return QStringLiteral("Looking for printers…");
    const QString here = providers().get<UserInterface>()->isTouch() ? "this device" : "this PC";
    return m_form.kind == PrinterKind::Bluetooth ? "No paired printers. Pair the printer in " + here + "'s Bluetooth settings first."
                                                 : "No printers installed on " + here + '.';
}

void PrinterSetupForm::look()
{
    m_problem.clear();
    m_looking = true;
    emit changed();
    launch(findChoices(this, ++m_search));
}

Task<> PrinterSetupForm::findChoices(QPointer<PrinterSetupForm> self, int search)
{
    QList<PrinterChoice> found;
    QString problem;
    bool isOff = false;
    // A failure becomes the problem text instead of leaving the task, so that m_looking is still
    // reset below.
    try {
        isOff = self->m_form.kind == PrinterKind::Bluetooth && !co_await onWorker(&Bluetooth::isOn);
        if (self && !isOff)
            found = co_await PrinterFormRules::choices(self->m_form.kind, self->m_rules.recent);
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    // If search 1 is still running when look() starts search 2, the result of 1 is dropped here
    // and m_looking stays true until 2 ends.
    if (!self || search != self->m_search)   // another kind was chosen meanwhile
        co_return;
    self->m_choices = found;
    self->m_problem = problem;
    self->m_looking = false;
    self->m_isBluetoothOff = isOff;
    emit self->changed();
}

void PrinterSetupForm::start()
{
    // Who went to the system's settings to pair a printer comes back with it.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive && m_form.kind == PrinterKind::Bluetooth)
            look();
    });
    look();
}

void PrinterSetupForm::turnOnBluetooth()
{
    launch(turnOn(this));
}

Task<> PrinterSetupForm::turnOn(QPointer<PrinterSetupForm> self)
{
    const bool isOn = co_await onWorker(&Bluetooth::turnOn);
    if (!self)
        co_return;
    // Looks again whether or not it worked, which also brings m_isBluetoothOff up to date.
    self->look();
    if (!isOn)
        showToast(self, "Bluetooth could not be turned on. Look into this device's settings.", ToastKind::Error);
}

void PrinterSetupForm::setPaper(int mm)
{
    m_form.paperMm = mm;
    // Until somebody sets the cutter by hand, it follows the paper: 80 mm turns it on, any other
    // width off.
    if (!m_keepsAutoCut)
        m_form.autoCut = mm == 80;
    emit changed();
}

void PrinterSetupForm::setAutoCut(bool on)
{
    m_form.autoCut = on;
    m_keepsAutoCut = true;
    emit changed();
}

void PrinterSetupForm::setNativeQr(bool on)
{
    m_form.nativeQr = on;
    emit changed();
}

QVariant PrinterSetupForm::answer() const
{
    // The kind is checked too, because m_isBluetoothOff is left from the last finished search,
    // which may have been for another kind.
    if (m_isBluetoothOff && m_form.kind == PrinterKind::Bluetooth && providers().get<UserInterface>()->isTouch())
        throw ValidationException("Turn on Bluetooth to set up a Bluetooth printer.");
    return QVariant::fromValue(m_rules.build(m_form));
}

TILLORA_QML_TYPE("Tillora.Pages", PrinterSetupForm)
#include "moc_printer_setup_form.cpp"
