/*
 * Runs the page on which cash drawer, scanner, scale and guest display are set up. Most choices
 * change the working copy m_settings, which save() shows at once and then writes in a transaction;
 * the drawer's choices belong to the bill printer and are written to its record by
 * changePrinter(). Scale and display are shared services whose signals are passed on as changed(),
 * so their status texts are read again. Both kinds of write end in store(), which reports a
 * failure as a toast.
 */
#include "pages/hardware/hardware_controller.h"
#include "core/db/session_database.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/hardware/code_match.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_store.h"
#include "pages/dialogs/dialogs.h"
#include "pages/hardware/open_drawer.h"
#include <QGuiApplication>

static const QString ownLayout = QStringLiteral("own");

static QVariantMap choice(const QVariant &value, const QString &text)
{
    return {{"value", value}, {"text", text}};
}

void HardwareController::start()
{
    // The services are fetched before anything is followed, and their signals are wired to the
    // page's own.
    m_scale = providers().get<ScaleService>();
    m_display = providers().get<CustomerDisplay>();
    connect(m_scale.get(), &ScaleService::changed, this, &HardwareController::changed);
    connect(m_display.get(), &CustomerDisplay::changed, this, &HardwareController::changed);
    follow(m_printers, printersProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_stored, hardwareSettingsProvider(providers()));
    followRestaurant();
    findPorts();
}

void HardwareController::update()
{
    // The stored settings are copied once, when they first arrive: isReady() is tested first, so
    // m_isRead turns true only then. What arrives later, such as the page's own saves, must not
    // overwrite newer choices in m_settings.
    if (m_stored.isReady() && !std::exchange(m_isRead, true)) {
        m_settings = *m_stored;
        m_layout = m_settings.labelPattern;
    }
    RestaurantPage::update();
}

QVariantMap HardwareController::chosen() const
{
    return {{"scanner", m_settings.scanner}, {"labels", m_settings.labels},
            {"port", m_settings.scalePort.value_or(QString())}, {"baud", m_settings.scaleBaud}, {"request", int(m_settings.scaleRequest)},
            {"display", m_settings.display}, {"welcome", m_settings.displayMessage}, {"qr", m_settings.displayQr}};
}

void HardwareController::set(const QString &choice, const QVariant &value)
{
    // Maps the names of the plain switches to their fields; any other name gives a null pointer
    // and goes on to the branches below. The last branch takes whatever name is left as the
    // welcome text, so a new choice needs its own branch before it.
    const QHash<QString, bool *> switches{{"scanner", &m_settings.scanner}, {"labels", &m_settings.labels}, {"display", &m_settings.display}, {"qr", &m_settings.displayQr}};
    if (bool *const chosen = switches.value(choice))
        *chosen = value.toBool();
    else if (choice == "port")
        m_settings.scalePort = value.toString().isEmpty() ? std::nullopt : std::optional(value.toString());
    else if (choice == "baud")
        m_settings.scaleBaud = value.toInt();
    else if (choice == "request")
        m_settings.scaleRequest = ScaleRequest(value.toInt());
    else
        m_settings.displayMessage = value.toString();
    save();
}

QString HardwareController::displayStatus() const
{
    if (!m_display)
        return {};
    // The display is on, but with a single screen there is no second one for the guests, so the
    // text tells where to look for it.
    const bool isBehind = m_display->status().code == DisplayStatus::On && QGuiApplication::screens().size() < 2;
    return isBehind ? QStringLiteral("In the task bar") : m_display->status().label();
}

void HardwareController::save()
{
    // The page shows the new choice without waiting for the write. The settings are copied into
    // the task, so it stores them as they are now, even if another change follows before it runs.
    emit changed();
    launch(store(this, [settings = m_settings](Tx &tx) { storeHardwareSettings(tx, settings); }));
}

Task<> HardwareController::store(QPointer<HardwareController> self, std::function<void(Tx &)> write)
{
    // Stays empty on success and when the session is over, so neither shows a toast. Any other
    // exception leaves its message here.
    QString problem;
    try {
        co_await self->providers().get<SessionDatabase>()->transaction(write);
    } catch (const SessionOver &) {
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    // The page may have been closed during the write; self is then null and the message is
    // dropped.
    if (self && !problem.isEmpty())
        showToast(self, "Could not save: " + problem, ToastKind::Error);
}

QString HardwareController::billPrinterName() const
{
    const PrinterConfig *printer = billPrinter(*m_printers);
    return printer ? printer->name : QString();
}

bool HardwareController::canDrawer() const
{
    // False without a bill printer, and for a built-in one.
    const PrinterConfig *printer = billPrinter(*m_printers);
    return printer && printer->kind != PrinterKind::BuiltIn;
}

int HardwareController::pin() const
{
    const PrinterConfig *printer = billPrinter(*m_printers);
    // 0 stands for no printer as well as for a printer without a drawer.
    return printer ? printer->drawerPin.value_or(0) : 0;
}

int HardwareController::opens() const
{
    const PrinterConfig *printer = billPrinter(*m_printers);
    // Without a bill printer the page shows Cash, but nothing is stored by that.
    return int(printer ? printer->drawerOpens : DrawerOpens::Cash);
}

QVariantList HardwareController::openings() const
{
    const std::pair<DrawerOpens, const char *> all[] = {{DrawerOpens::Cash, "When a bill is paid fully or partly in cash"},
                                                        {DrawerOpens::Paid, "Cash, card or UPI (not Udhar)"},
                                                        {DrawerOpens::Manual, "With Open cash drawer on the bill screen"}};
    QVariantList list;
    // The value is the enum's number, which setOpens() casts back.
    for (const auto &[opens, help] : all)
        list << QVariantMap{{"value", int(opens)}, {"text", drawerOpensLabel(opens)}, {"help", help}};
    return list;
}

void HardwareController::changePrinter(const std::function<void(PrinterConfig &)> &change)
{
    const PrinterConfig *chosen = billPrinter(*m_printers);
    if (!chosen)
        return;
    // Only the id is taken from the list on screen. The transaction reads the stored printers
    // afresh, changes the one with that id and writes the list back, so an older copy on this page
    // does not replace newer data of the others. If the printer is gone by then, no entry is
    // changed.
    launch(store(this, [change, restaurantId = m_restaurantId, id = chosen->id](Tx &tx) {
        Printers printers = storedPrinters(tx, restaurantId);
        for (PrinterConfig &printer : printers) {
            if (printer.id == id)
                change(printer);
        }
        storePrinters(tx, restaurantId, printers);
    }));
}

void HardwareController::openDrawer()
{
    launch(openDrawerNow(this, m_restaurantId));
}

QString HardwareController::layoutKind() const
{
    // Custom applies to any pattern that is neither preset, and also while the user has picked it
    // but the pattern still equals a preset. Without the flag the choice would jump back to Weight
    // or Price at once.
    const bool isUsual = m_settings.labelPattern == ScaleLabelFormat::weight || m_settings.labelPattern == ScaleLabelFormat::price;
    return isUsual && !m_isOwnLayout ? m_settings.labelPattern : ownLayout;
}

QVariantList HardwareController::layoutKinds() const
{
    return {choice(ScaleLabelFormat::weight, "Weight"), choice(ScaleLabelFormat::price, "Price"), choice(ownLayout, "Custom")};
}

void HardwareController::pickLayout(const QString &kind)
{
    // Custom only opens the field and keeps the pattern. For the presets the kind is the pattern
    // itself, so it can go straight to setLayout().
    m_isOwnLayout = kind == ownLayout;
    if (m_isOwnLayout)
        emit changed();
    else
        setLayout(kind);
}

// Stored once it can be read.
void HardwareController::setLayout(const QString &layout)
{
    // The typed text is kept even if it has a problem, so that the field and layoutProblem() show
    // it. labelPattern, which is saved and used for reading codes, stays at the last good one
    // meanwhile.
    m_layout = layout;
    if (!layoutProblem().isEmpty())
        return emit changed();
    m_settings.labelPattern = m_layout;
    save();
}

QString HardwareController::codeResult() const
{
    if (m_code.trimmed().isEmpty())
        return {};
    // Tries the code against the live menu with the saved label format, not with a layout that is
    // still being typed.
    const CodeMatch match = matchCode(*m_menu, m_code, m_settings.labelFormat());
    if (const auto *found = std::get_if<DishCode>(&match))
        return "Adds " + found->dish.name + '.';
    if (const auto *unknown = std::get_if<UnknownCode>(&match))
        return unknown->label ? "A scale label for item code " + unknown->label->code + ", but no dish has that code." : QStringLiteral("No dish has this code.");
    // What remains must be a scale label: std::get throws for any other alternative, so a new kind
    // of match needs its branch above. A price in the label is told instead of the quantity;
    // without a price the quantity must be there, as it is dereferenced below.
    const auto &[dish, qty, price] = std::get<ScaleCode>(match);
    if (price)
        return "Adds " + dish.name + " at " + money(*price) + '.';
    return "Adds " + dish.name + (dish.unit ? ", " + qtyText(*qty) + ' ' + *dish.unit : " × " + qtyText(*qty)) + '.';
}

void HardwareController::findPorts()
{
    // A snapshot: a scale plugged in later is listed only after the next call.
    m_ports = serialPorts();
    emit changed();
}

QVariantList HardwareController::ports() const
{
    // The empty value is what set() turns into no port.
    QVariantList list{choice("", "No scale")};
    QStringList names = m_ports;
    // Only the local list is extended. hasNoPorts() looks at m_ports, so it can be true while the
    // saved port is listed.
    if (m_settings.scalePort && !names.contains(*m_settings.scalePort))
        names << *m_settings.scalePort;      // it may be unplugged for now
    for (const QString &name : names)
        list << choice(name, name);
    return list;
}

QVariantList HardwareController::bauds() const
{
    QVariantList list;
    for (const int baud : scaleBauds)
        list << choice(baud, QString::number(baud));
    return list;
}

QVariantList HardwareController::requests() const
{
    QVariantList list;
    for (const ScaleRequest request : scaleRequests)
        list << choice(int(request), scaleRequestLabel(request));
    return list;
}

QString HardwareController::scaleText() const
{
    // Without a service the text is empty; a problem goes before any reading, even if there still
    // is one.
    if (!m_scale || scaleFails())
        return m_scale ? m_scale->problem() : QString();
    const auto &reading = m_scale->reading();
    return reading ? qtyText(reading->kg) + " kg" + (reading->stable ? "" : " (settling)") : QStringLiteral("Waiting for the scale…");
}

TILLORA_QML_TYPE("Tillora.Pages", HardwareController)
#include "moc_hardware_controller.cpp"
