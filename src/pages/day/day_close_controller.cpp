/*
 * Works out what a business day sold and what cash the drawer should hold, compares that with the
 * counted cash, then stores the close and prints its slip. start() follows the records on this
 * device, while read() fetches the account's cash ledger and repeats as long as something new
 * turned up meanwhile. now() joins the ledger, the entries it lacks and the typed amounts into one
 * DayClose, which both the shown figures and store() build on. Until a ledger has come, the
 * expected cash is an estimate from sales and expenses. Readings share m_reads, so that they don't
 * run side by side.
 */
#include "pages/day/day_close_controller.h"
#include "core/db/docs.h"
#include "core/money/money.h"
#include "core/network/api_client.h"
#include "core/widgets/qml_type.h"
#include "features/data/restaurant_data_repository.h"
#include "features/day/day_close.h"
#include "features/orders/bill_documents.h"
#include "features/orders/day_closes.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/reports/report_period.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/reports/report_rows.h"
#include "pages/widgets/tint.h"
#include <QQuickItem>

namespace {

QVariantMap row(const QString &label, const QString &value)
{
    return {{"label", label}, {"value", value}};
}

}

// Empty text is nothing rather than zero, so a drawer that wasn't counted stays apart from one
// counted as empty. Text that can't be read and negative amounts both throw.
std::optional<qint64> typedCash(const QString &text, const char *complaint)
{
    if (text.trimmed().isEmpty())
        return std::nullopt;
    const auto paise = parsePaise(text);
    if (!paise || *paise < 0)
        throw ValidationException(QString::fromLatin1(complaint));
    return paise;
}

// The difference is counted less expected: -4000 paise reads "₹40 short", and 4000 "₹40 more than
// expected". The sign goes into the words, so money() gets the absolute amount.
QString cashResult(std::optional<qint64> difference, const std::function<QString(qint64)> &money)
{
    if (!difference)
        return QStringLiteral("Count the drawer and type what is in it.");
    return *difference == 0 ? QStringLiteral("Matches.") : money(std::abs(*difference)) + (*difference < 0 ? " short" : " more than expected");
}

void DayCloseController::start()
{
    const auto sales = [id = m_restaurantId, day = m_day](Tx &tx) { return summarize(billsOfDay(tx, id, day)); };
    follow(m_sales, providers().get<AppDatabase>()->watch({docsTopic(m_restaurantId, DocKind::bill)}, sales));
    follow(m_closed, dayCloseProvider(providers(), m_restaurantId, m_day));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_expenses, expensesProvider(providers(), m_restaurantId));
    follow(m_pending, pendingTxnsProvider(providers(), m_restaurantId));
    follow(m_others, peerTxnsProvider(providers(), m_restaurantId));
    follow(m_lastTold, lastToldProvider(providers(), m_restaurantId, "acc", "cash"));
    if (m_withShifts) {
        follow(m_opens, dayOpensProvider(providers(), m_restaurantId));
        follow(m_shifts, shiftsProvider(providers(), m_restaurantId));
    }
    followRestaurant();
    // Comes after followRestaurant(), as hasEnded() needs the restaurant's day start. A page
    // opened for a day already over is marked here, so fetch() doesn't send its user away.
    m_isOfPast = hasEnded();
}

// Pages are kept. Whoever comes back to one that was left open on another day wants that day no more.
void DayCloseController::fetch()
{
    // Typed work or a running save keeps the page open even though its day is over. Otherwise the
    // first visit reads with the reading state shown, and later visits catch up quietly.
    if (!m_isOfPast && hasEnded() && !isUnsaved() && !m_saving)
        QMetaObject::invokeMethod(this, &DayCloseController::finished, Qt::QueuedConnection);     // once the page is there
    else if (!std::exchange(m_hasAsked, true))
        readCash();
    else if (!m_reads.isRunning())
        launch(catchUp(this));
}

bool DayCloseController::hasEnded() const
{
    return restaurant() && dayWindow(m_day, restaurant()->dayStartMinutes()).end <= providers().get<Clock>()->now();
}

void DayCloseController::update()
{
    followCash();
    offerOpening();
    RestaurantPage::update();
}

// What the account has taken meanwhile, from here or from other tills, is in no list until its ledger is read again.
void DayCloseController::followCash()
{
    // An entry that has left both lists since the last look is taken as booked by the account, but
    // the ledger read earlier lacks it. It moves to m_sent, which unbooked() includes. Without
    // that, ₹500 just sent would drop out of the expected cash until the next reading.
    const QList<MoneyTxn> unsent = *m_pending + *m_others;
    const auto sentBefore = m_sent.size();
    for (const MoneyTxn &txn : m_unsent)
        if (std::ranges::find(unsent, txn.id, &MoneyTxn::id) == unsent.end())
            m_sent << txn;
    m_unsent = unsent;
    // exchange() returns the earlier value, so the first one heard has nothing to differ from and
    // doesn't mark the ledger as behind.
    const auto told = m_lastTold.isReady() ? std::exchange(m_told, *m_lastTold) : std::nullopt;
    m_isBehind |= m_sent.size() > sentBefore || (told && told != m_told);
    const QQuickItem *item = itemOf(this);
    if (item && !item->isVisible())          // it will ask once it is seen
        return;
    // A reading that is under way needs no second one: its loop looks at m_isBehind before it
    // ends.
    if (m_isBehind && !m_reads.isRunning())
        launch(catchUp(this));
    const auto sold = m_sales.isReady() ? std::exchange(m_soldInCash, m_sales->cash()) : std::nullopt;
    // When the cash on the day's bills has changed, m_awaitsMoney holds back the remark that bills
    // and ledger differ until a reading succeeds.
    if (sold && sold != m_soldInCash) {      // a bill comes before its money
        m_awaitsMoney = true;
        providers().get<RestaurantDataRepository>()->syncAfterOthers(m_restaurantId);
    }
}

// As the day began or, when nobody has said so, as it was closed before.
void DayCloseController::offerOpening()
{
    // Waits for the first reading and for the records the offer rests on. m_opens is followed only
    // with shifts, so only then is it waited for.
    if (m_isOpeningOffered || m_reading || !m_closed.isReady() || (m_withShifts && !m_opens.isReady()))
        return;
    // Set before anything is launched, so that an update in between doesn't offer a second time.
    m_isOpeningOffered = true;
    const auto start = openingOf(*m_opens, m_day);
    const auto closed = *m_closed ? wholeAt(groupAt(**m_closed, "cash"), "op") : std::nullopt;
    if (start)
        launch(offerStart(this, *start));
    else if (closed && m_opening.isEmpty()) {
        // Both fields get the same text, because isUnsaved() takes a difference between them as
        // the user's own typing.
        m_opening = m_offered = paiseText(*closed);
        emit changed();
    }
}

// Somebody may have counted the drawer in the middle of the day: what had come into it by then is counted with the day's cash.
Task<> DayCloseController::offerStart(QPointer<DayCloseController> page, DayOpen start)
{
    const auto read = [id = page->m_restaurantId, day = page->m_day](Tx &tx) { return billsOfDay(tx, id, day); };
    QList<Bill> bills = co_await page->providers().get<AppDatabase>()->transaction(read);
    // The user may have typed an opening during the transaction, and an offer must not overwrite
    // it.
    if (!page || !page->restaurant() || page->m_opening != page->m_offered)
        co_return;
    DayWindow before = dayWindow(page->m_day, page->restaurant()->dayStartMinutes());
    // Only the time from the start of the day to the count matters. A drawer counted before the
    // day's start gives an empty window instead of one that ends before it begins.
    before.end = std::max(before.start, QDateTime::fromMSecsSinceEpoch(start.openedAt));
    // Bill times are in seconds and openedAt in milliseconds, hence the factor of 1000.
    bills.removeIf([&](const Bill &bill) { return bill.savedAt.value_or(bill.createdAt) * 1000 >= start.openedAt; });      // paid since
    QList<Expense> expenses = *page->m_expenses;
    expenses.removeIf([&](const Expense &expense) { return expense.paidAt >= start.openedAt; });
    const qint64 moved = page->m_ledger ? cashDay(*page->m_ledger, page->unbooked(), before).total() : estimatedCash(page->m_day, summarize(bills), expenses);
    // now() adds the whole day's cash to the opening, so what came in before the count is taken
    // off here. A drawer counted at ₹2,000 after ₹500 had come in is offered as ₹1,500.
    page->m_opening = page->m_offered = paiseText(start.opening - moved);
    emit page->changed();
}

void DayCloseController::readCash()
{
    if (!m_reading)
        launch(readFirst(this));
}

// Only this way in sets m_reading, which the page shows and which holds back close(). A plain
// catchUp() leaves both alone.
Task<> DayCloseController::readFirst(QPointer<DayCloseController> page)
{
    const auto reading = during(page, &DayCloseController::m_reading);
    co_await catchUp(page);
}

// With all that is there by now: a reading that has begun already asks once more.
Task<> DayCloseController::catchUp(QPointer<DayCloseController> page)
{
    page->m_isBehind = true;
    co_await page->m_reads.join(&DayCloseController::read, page);
}

Task<> DayCloseController::read(QPointer<DayCloseController> page)
{
    const Restaurant *restaurant = page->restaurant();
    if (!restaurant)
        co_return;
    const DayWindow window = dayWindow(page->m_day, restaurant->dayStartMinutes());
    const auto api = page->providers().get<ApiClient>();
    auto sent = page->m_sent.size();
    do {
        // Noted before the request, because only entries booked by then are sure to be in the
        // answer. With 3 in m_sent at this point and 5 when the ledger arrives, the first 3 are
        // removed and the 2 later ones stay. This needs m_sent to grow at its end only.
        sent = page->m_sent.size();
        // Cleared before the request, not after it: whatever sets it during the wait brings
        // another round.
        page->m_isBehind = false;
        try {
            CashLedger ledger = co_await fetchCash(api, page->m_restaurantId, window.start.toMSecsSinceEpoch(), window.end.toMSecsSinceEpoch());
            if (!page)
                co_return;
            // The first ledger clears the flag, so the opening is offered again from real entries;
            // later ledgers leave it as it is.
            page->m_isOpeningOffered &= page->m_ledger.has_value();      // what was offered without it was an estimate
            page->m_ledger = std::move(ledger);
            page->m_awaitsMoney = false;
            page->m_sent.remove(0, sent);
            emit page->changed();
        } catch (const AppException &) {     // an older ledger, with what this device knows besides, is better than none
            break;
        }
    } while (page->m_isBehind);
    if (page)
        QMetaObject::invokeMethod(page, &DayCloseController::offerOpening, Qt::QueuedConnection);    // once it isn't reading any more
}

// An opening that can't be read counts as 0, while such a count stays empty and gives no
// difference. With ₹1,000 at opening and ₹4,200 moved in, ₹5,200 is expected, and a count of
// ₹5,160 is ₹40 short.
DayClose DayCloseController::now() const
{
    const auto typed = [](const QString &text) { return parsePaise(text).value_or(0); };
    DayClose close{.sales = *m_sales, .opening = typed(m_opening), .note = m_note};
    if (m_ledger && restaurant())
        close.cash = cashDay(*m_ledger, unbooked(), dayWindow(m_day, restaurant()->dayStartMinutes()));
    close.expected = close.opening + (close.cash ? close.cash->total() : estimatedCash(m_day, *m_sales, *m_expenses));
    close.counted = parsePaise(m_counted);
    return close;
}

void DayCloseController::close()
{
    // Refused during the first reading, when the expected cash would still be an estimate.
    if (!m_saving && !m_reading && may("day", "close the day"))
        launch(store(this));
}

Task<> DayCloseController::store(QPointer<DayCloseController> page)
{
    // Both amounts are checked and kept before the first co_await, so a complaint comes before
    // anything is saved, and typing during the wait doesn't change what is stored. An empty
    // opening is stored as 0.
    const qint64 opening = typedCash(page->m_opening, needOpening).value_or(0);
    const auto counted = typedCash(page->m_counted, needCount);
    const auto saving = during(page, &DayCloseController::m_saving);
    constexpr int patience = 2500;           // milliseconds: the line may have gone dead
    if (page->m_ledger)
        co_await endsWithin(patience, catchUp(page));      // others may have taken cash since
    if (!page)
        co_return;
    DayClose close = page->now();
    // now() used the opening as it stands in the field by this time. If ₹1,000 was checked and the
    // field now says ₹1,200, the expected cash goes down by ₹200 to fit the checked amount.
    close.expected += opening - close.opening;
    close.opening = opening;
    close.counted = counted;
    const auto orders = page->providers().get<OrdersRepository>();
    // Nothing is passed when the offered opening was left as it was, so saveDayClose can tell it
    // from one that somebody typed.
    const auto typedOpening = page->m_opening == page->m_offered ? std::nullopt : std::optional(opening);
    // The slip is printed from what change() returns, not from the figures handed to it.
    close = co_await orders->change(page->m_restaurantId, saveDayClose, page->m_day, close, typedOpening);
    if (!page)
        co_return;
    // From here isUnsaved() is false, also while the slip is still printing.
    page->m_isStored = true;
    showToast(page, QStringLiteral("Day closed"), ToastKind::Success);
    co_await print(page, close);
    if (page)
        emit page->finished();
}

Task<> DayCloseController::print(QPointer<DayCloseController> page, DayClose close)
{
    if (!page->restaurant())
        co_return;
    const Restaurant restaurant = *page->restaurant();
    const auto nameOf = [accounts = *page->m_accounts](const QString &id) { return accountName(accounts, id); };
    // Captures copies and not the page, which may be gone by the time the slip is made.
    const auto slip = [=, name = restaurant.name, day = page->m_day, time = page->providers().get<Clock>()->now()](EscPos &slip) {
        zReport(slip, name, day, close, nameOf, time);
    };
    const auto printing = page->providers().get<PrintActions>();
    co_await printing->printOnBillPrinter(restaurant, slip, QStringLiteral("print the day close"), pagePrintHost(page));
}

QString DayCloseController::title() const
{
    return QStringLiteral("Close day · ") + dmyText(m_day);
}

QString DayCloseController::closedBefore() const
{
    const auto &closed = *m_closed;
    if (!closed)
        return {};
    return QStringLiteral("Already closed by %1 with %2 bills. Closing again replaces it.").arg(closedByName(*closed), QString::number(wholeAt(*closed, "n").value_or(0)));
}

QString DayCloseController::onShift() const
{
    QStringList names;
    // Only shifts of this business day that have no end are named.
    for (const Shift &shift : shiftsOfDay(*m_shifts, m_day))
        if (!shift.endedAt)
            names << shift.billerName;
    if (names.isEmpty())
        return {};
    return names.join(", ") + (names.size() == 1 ? " is" : " are")
           + QStringLiteral(" still on shift. End the shift on the till (tap the biller on the Counter) before closing, so the drawer is counted per biller.");
}

QVariantList DayCloseController::sales() const
{
    const SalesSummary &sales = *m_sales;
    QVariantList rows{row("Bills", QString::number(sales.bills)), row("Subtotal", money(sales.subtotal))};
    if (sales.discounts > 0)
        rows << row("Discounts", QStringLiteral("−") + money(sales.discounts));
    if (sales.charges > 0)
        rows << row("Charges", money(sales.charges));
    rows << row("GST", money(sales.gst));
    // Rounding can go either way, so it is tested against zero, unlike discounts and charges,
    // which show only above it.
    if (sales.roundOff != 0)
        rows << row("Round off", money(sales.roundOff));
    return rows;
}

QVariantList DayCloseController::open() const
{
    const SalesSummary &sales = *m_sales;
    QVariantList rows;
    if (sales.unpaidBills > 0)
        rows << row(QStringLiteral("Unpaid (%1)").arg(sales.unpaidBills), money(sales.unpaidValue));
    if (sales.voidedBills > 0)
        rows << row(QStringLiteral("Cancelled (%1)").arg(sales.voidedBills), money(sales.voidedValue));
    return rows;
}

QVariantList DayCloseController::payments() const
{
    QVariantList rows;
    for (const auto &[id, amount] : m_sales->payments())
        rows << row(accountName(*m_accounts, id), money(amount));
    return rows.isEmpty() ? QVariantList{row("None", money(0))} : rows;
}

QVariantList DayCloseController::tips() const
{
    if (m_sales->tips <= 0)
        return {};
    QVariantList rows{row("Tips", money(m_sales->tips))};
    if (m_sales->cashTips > 0)
        rows << row("In cash (in the drawer)", money(m_sales->cashTips));
    return rows;
}

QVariantList DayCloseController::moves() const
{
    const DayClose close = now();
    QVariantList rows{row("Opening cash", money(close.opening))};
    // Without a ledger the kinds of movement aren't known, so the opening stands alone; a ledger
    // with no entries says so in a row of its own.
    if (!close.cash)
        return rows;
    for (const auto &[kind, paise] : close.cash->byKind.asKeyValueRange())
        rows << row(cashKindLabel(kind), (paise < 0 ? QStringLiteral("−") : QStringLiteral("+")) + money(std::abs(paise)));
    if (close.cash->byKind.isEmpty())
        rows << row("No cash entries", money(0));
    return rows;
}

QString DayCloseController::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString();
}

QString DayCloseController::openingHint() const
{
    const auto start = openingOf(*m_opens, m_day);
    return start ? "From Start day at " + timeText(start->openedAt) + (start->byName ? " by " + *start->byName : QString()) + '.' : QString();
}

QString DayCloseController::result() const
{
    return cashResult(now().difference(), [this](qint64 paise) { return money(paise); });
}

// Too much cash is a warning just as too little is; a drawer not yet counted stays neutral.
int DayCloseController::tone() const
{
    const auto difference = now().difference();
    return !difference ? Tint::Neutral : *difference == 0 ? Tint::Success : Tint::Warning;
}

// An expense counts when it was paid, however late somebody puts it right: then a closed day's figures are others, and the next drawer has what
// was brought back.
QString DayCloseController::changedExpenses(const CashDay &cash) const
{
    const JsonObject drawer = groupAt(m_closed->value_or(JsonObject()), "cash");
    // Expenses are negative in the cash figures, so both are turned round. If -30000 was stored at
    // closing and it is -25000 now, the remark says ₹300 then and ₹250 now. A day never closed has
    // no "mv" and skips this.
    const qint64 before = -wholeAt(groupAt(drawer, "mv"), "exp").value_or(0), spent = -cash.of(CashKind::Expenses);
    if (drawer.contains("mv") && before != spent)
        return "Cash expenses were " + money(before) + (drawer.contains("cnt") ? " when the drawer was counted" : " when this day was closed") + ", and are " + money(spent) + " now.";
    const DayWindow window = dayWindow(m_day, restaurant()->dayStartMinutes());
    const qint64 start = window.start.toMSecsSinceEpoch(), end = window.end.toMSecsSinceEpoch();
    // Looks for cash expenses paid before this day began but edited within it. One that was never
    // edited counts as changed at 0, which lies before the start and so doesn't match.
    const auto isOfBefore = [=](const Expense &expense) {
        const qint64 changed = expense.editedAt.value_or(0);
        return expense.accountId == u"cash" && !expense.cancelled && expense.paidAt < start && changed >= start && changed < end;
    };
    return std::ranges::any_of(*m_expenses, isOfBefore) ? QStringLiteral("An expense of an earlier day was changed today. What it moved in cash counts on that day.") : QString();
}

QString DayCloseController::remark() const
{
    if (m_reading || !m_ledger)
        return m_reading ? QStringLiteral("Reading the day's cash entries…") : QString();
    const CashDay cash = *now().cash;
    // Comes before the comparisons, which would mislead when made with only part of the entries.
    if (!cash.complete)
        return QStringLiteral("Too many cash entries to read them all; the expected cash is short of some.");
    QStringList changed;
    // A bill of yesterday paid today with ₹300 in cash puts ₹300 into today's ledger but not on
    // today's bills. While the money of a new bill is awaited, such a gap is expected and isn't
    // mentioned.
    if (!m_awaitsMoney && cash.of(CashKind::Bills) + cash.of(CashKind::BillRefunds) != m_sales->cash())
        changed << QStringLiteral("Cash taken today differs from the cash on today's bills: a bill was paid, cancelled or changed on another day than it was billed.");
    if (const QString expenses = changedExpenses(cash); !expenses.isEmpty())
        changed << expenses;
    if (!changed.isEmpty())
        return changed.join('\n');
    // That the day is over is said only when no difference had to be reported.
    if (hasEnded())
        return "This day ended at " + timeText(dayWindow(m_day, restaurant()->dayStartMinutes()).end.toMSecsSinceEpoch()) + ": cash that has moved since isn't part of what is expected.";
    return {};
}

TILLORA_QML_TYPE("Tillora.Pages", DayCloseController)
#include "moc_day_close_controller.cpp"
