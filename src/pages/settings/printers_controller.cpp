/*
 * Keeps the lists of bill and KOT printers in step with the stored printers, the menu and the
 * health of each printer, and starts what a person does to them. Followed data and the health
 * watch lead to update(), which rebuilds both lists; when the printers themselves differ, it first
 * goes through watchHealth() for a new watch. Adding, editing, testing and removing run as
 * coroutines that hold the page by QPointer, so they check it after waiting before they touch it.
 * Tests leave their state in m_testing and m_tested, from which update() fills the rows.
 */
#include "pages/settings/printers_controller.h"
#include "core/db/key_values.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/printing/printer_setup.h"
#include "features/printing/printer_texts.h"
#include "features/auth/session_controller.h"
#include "features/setup/restaurant_form.h"
#include "features/account/restaurant_profile.h"
#include "features/setup/upi_qr.h"
#include "pages/dialogs/dialogs.h"
#include "pages/settings/print_sample.h"
#include "pages/settings/printer_setup_form.h"
#include "pages/shell/user_interface.h"

namespace {

// Fills in only what follows from the printer's own settings. Problem, test state, note and
// stations are added by update().
PrinterRow rowOf(Providers &providers, const PrinterConfig &printer)
{
    const bool isTouch = providers.get<UserInterface>()->isTouch();
    const QString icon = printer.kind == PrinterKind::Network ? "network" : printer.kind == PrinterKind::Bluetooth ? "bluetooth" : "printer";
    const QStringList details{printerKindHere(providers, printer.kind), printerAddressText(printer).value_or(QString()), QString::number(printer.paperMm) + " mm",
                              isTouch ? (printer.autoCut ? "Auto-cut" : "No auto-cut") : printer.autoCut ? "Auto-cut on" : "Auto-cut off"};
    return {.id = printer.id, .name = printer.name, .icon = icon, .details = details.join(" · ")};
}

}

void PrintersController::start()
{
    follow(m_printers, printersProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_stations, printStationsProvider(providers(), m_restaurantId));
    followRestaurant();
    // The id of this device is read once rather than followed. stations() needs it to tell this
    // device from the others.
    launch(findDevice(this));
}

Task<> PrintersController::findDevice(QPointer<PrintersController> self)
{
    const auto database = self->providers().get<SessionDatabase>();
    const QString id = co_await database->transaction(&installId);
    if (!self)
        co_return;
    self->m_deviceId = id;
    emit self->changed();
}

void PrintersController::setShown(bool shown)
{
    m_isShown = shown;
    // Before the printers are there, nothing needs starting: m_watched is still empty, so the
    // first printers to arrive differ from it and update() starts the watch.
    if (m_printers.isReady())
        watchHealth();
}

// Anew when the printers have changed: what was wrong with the old ones no longer holds.
void PrintersController::watchHealth()
{
    // Must be set before update() is called below. Otherwise update() would find the lists
    // different and call back here without end.
    m_watched = *m_printers;
    // Replacing the pointer gives up the old watch. While the page is hidden there is none, and
    // rows show no problem.
    m_health = m_isShown ? PrinterHealth::watch(providers(), m_restaurantId) : nullptr;
    if (m_health)
        connect(m_health.get(), &PrinterHealth::changed, this, &PrintersController::update);
    update();
}

void PrintersController::update()
{
    const Printers &all = *m_printers;
    // watchHealth() calls update() again, and that second pass builds the rows.
    if (all != m_watched)
        return watchHealth();
    std::vector<PrinterRow> bill, kot;
    bool takesRest = false;
    for (const PrinterConfig &printer : all) {
        PrinterRow row = rowOf(providers(), printer);
        row.problem = m_health ? m_health->problems().value(printer.id) : QString();
        row.testing = m_testing.contains(printer.id);
        // Without an earlier result, tested stays an invalid QVariant, which differs from false
        // for a test that was not sent.
        if (const auto sent = m_tested.find(printer.id); sent != m_tested.end())
            row.tested = *sent;
        if (printer.role == PrinterRole::Bill) {
            // The first bill printer in the list is the one in use. With A and B, B gets the note
            // "Not used: bills print on A".
            row.note = bill.empty() ? QString() : "Not used: bills print on " + bill.front().name;
            bill.push_back(row);
        } else if (printer.role == PrinterRole::Kot) {
            row.stations = printerStationsText(printer, *m_menu, all);
            row.kots = stationsPrintedOn(printer, *m_menu, all);
            // The exchange runs only for printers that take the rest: the first finds false and
            // sets it to true, later ones find true and merely repeat their stations. The first
            // gets its text only if there are several stations.
            if (printer.takesTheRest() && std::exchange(takesRest, true))
                row.rest = row.stations;             // another one does that already
            else if (printer.takesTheRest() && choosesStations())
                row.rest = QStringLiteral("And any station without a printer of its own");
            kot.push_back(row);
        }
    }
    m_billPrinters.show(std::move(bill));
    m_kotPrinters.show(std::move(kot));
    // Comes after the rows are replaced, as billPrinter() and hasKotPrinter() read from them.
    RestaurantPage::update();
}

QString PrintersController::warning() const
{
    // Empty until both printers and menu have loaded, since routing cannot be judged from one
    // alone.
    return ready() ? printerRoutingWarning(*m_printers, *m_menu).value_or(QString()) : QString();
}

// Hands out a copy, so a coroutine keeps its printer even if the list changes while it waits. For
// an id no longer in the list it is empty, and the callers then do nothing.
std::optional<PrinterConfig> PrintersController::printerOf(const QString &id) const
{
    const Printers all = *m_printers;
    const auto found = std::ranges::find(all, id, &PrinterConfig::id);
    return found == all.end() ? std::nullopt : std::optional(*found);
}

void PrintersController::addBillPrinter()
{
    launch(ask(this, {}, PrinterRole::Bill));
}

void PrintersController::addKotPrinter()
{
    launch(ask(this, {}, PrinterRole::Kot));
}

void PrintersController::edit(const QString &printerId)
{
    if (const auto printer = printerOf(printerId))
        launch(ask(this, printer, printer->role));
}

Task<> PrintersController::ask(QPointer<PrintersController> self, std::optional<PrinterConfig> printer, PrinterRole role)
{
    const auto saved = co_await showPrinterForm(self, self->m_restaurantId, printer, role);
    // Only a KOT printer that has just been added leads on to the choice of stations, and only on
    // touch, where the form itself does not ask for them.
    const bool isNewForKots = saved && !printer && saved->role == PrinterRole::Kot;
    if (self && isNewForKots && self->choosesStations() && self->providers().get<UserInterface>()->isTouch())
        co_await chooseKotStations(self, self->m_restaurantId, *saved);
}

void PrintersController::chooseStations(const QString &printerId)
{
    if (const auto printer = printerOf(printerId))
        launch(chooseKotStations(this, m_restaurantId, *printer));
}

void PrintersController::test(const QString &printerId)
{
    const auto printer = printerOf(printerId);
    // A printer under test is not tested again until that ends; other printers can be tested
    // meanwhile.
    if (printer && !m_testing.contains(printerId))
        launch(print(this, *printer));
}

Task<> PrintersController::print(QPointer<PrintersController> self, PrinterConfig printer)
{
    const auto showTesting = [self, id = printer.id](bool testing) {
        if (!self)
            return;
        if (testing)
            self->m_testing.insert(id);
        else
            self->m_testing.remove(id);
        self->update();
    };
    showTesting(true);
    // Runs on each way out, including an exception, so the row does not stay marked as testing.
    // Health is then checked at once, as the test may have changed it.
    const auto end = qScopeGuard([=] {
        showTesting(false);
        if (self && self->m_health)
            self->launch(self->m_health->check());
    });
    const Restaurant *now = self->restaurant();
    if (now && self->providers().get<UserInterface>()->isTouch()) {
        // Set to false beforehand, so a sample that throws counts as not sent. The guard's
        // update() then carries the result into the row.
        self->m_tested[printer.id] = false;
        const bool isSent = co_await printSample(self, *now, printer, *self->m_menu);
        if (self)
            self->m_tested[printer.id] = isSent;
        co_return;
    }
    // The page is put together before waiting, so sending needs nothing more from the controller.
    const TestPage page{.title = now ? now->name : QString(), .website = self->providers().get<Env>()->site.toString(), .menu = *self->m_menu, .printers = *self->m_printers};
    co_await sendPrinterTestPage(self->providers().get<PrinterTransport>(), printer, page);
    if (self)
        showToast(self, "Sent a test page to " + printer.name, ToastKind::Success);
}

void PrintersController::remove(const QString &printerId)
{
    if (const auto printer = printerOf(printerId))
        launch(askToRemove(this, *printer));
}

Task<> PrintersController::askToRemove(QPointer<PrintersController> self, PrinterConfig printer)
{
    const auto database = self->providers().get<SessionDatabase>();
    // Captures the ids by value and not the page, so the transaction does not depend on the page
    // still being open.
    const auto remove = [restaurantId = self->m_restaurantId, id = printer.id](Tx &tx) { removePrinter(tx, restaurantId, id); };
    const Confirmation question{.title = "Remove " + printer.name + '?', .message = "It stops printing from this device.", .confirmLabel = "Remove", .danger = true};
    if (co_await askToConfirm(self, question))
        co_await database->transaction(remove);
}

QList<MoneyAccount> PrintersController::upiChoices() const
{
    return upiQrAccounts(*m_accounts);
}

QVariantList PrintersController::upiAccounts() const
{
    QVariantList list;
    for (const MoneyAccount &account : upiChoices())
        list << QVariantMap{{"value", account.id}, {"text", upiAccountLabel(account)}};
    // "None" is offered only beside real accounts. Without any, the list stays empty.
    if (!list.isEmpty())
        list.prepend(QVariantMap{{"value", ""}, {"text", "None"}});
    return list;
}

QString PrintersController::upiAccount() const
{
    const Restaurant *now = restaurant();
    // Kept in a local because the chosen account is a pointer into this list, which must live
    // until the id is read.
    const QList<MoneyAccount> choices = upiChoices();
    const MoneyAccount *chosen = now ? upiPickedAccount(choices, RestaurantProfile::of(*now).upiAccount) : nullptr;
    return chosen ? chosen->id : QString();
}

void PrintersController::payInto(const QString &accountId)
{
    // Without the permission nothing is stored. An empty id saves an empty Json value, which
    // clears the choice.
    if (may("settings", "change billing settings"))
        launch(saveRestaurantSettings(providers(), m_restaurantId, {{"upi.ac", accountId.isEmpty() ? Json() : Json(jsonText(accountId))}}));
}

bool PrintersController::hasStationsPage() const
{
    return !providers().get<UserInterface>()->screen("PrintStationsPage").isEmpty();
}

QString PrintersController::stations() const
{
    PrintStationList others = *m_stations;
    // Takes this device out of the copied list and notes whether it was there. With three
    // stations, this one among them, the text is "This device and 2 more print for others".
    const bool printsHere = others.removeIf([&](const PrintStation &station) { return station.id == m_deviceId; }) > 0;
    if (printsHere)
        return others.isEmpty() ? QStringLiteral("This device prints for other devices") : QStringLiteral("This device and %1 more print for others").arg(others.size());
    if (others.isEmpty())
        return QStringLiteral("Let one device print bills and KOTs for the others");
    QStringList names;
    for (const PrintStation &station : others)
        names << station.name;
    // A device with printers of its own hands over only what it cannot print itself, hence the two
    // wordings.
    return (m_printers->isEmpty() ? "Prints from this device go to " : "What this device cannot print goes to ") + names.join(", ");
}

TILLORA_QML_TYPE("Tillora.Pages", PrintersController)
#include "moc_printers_controller.cpp"
