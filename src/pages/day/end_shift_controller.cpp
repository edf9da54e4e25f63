/*
 * Follows one shift live, shows its sales, payments, tips and expected cash, then stores its end.
 * The shift's id must be set before start(), which copies it into the query; rows and texts are
 * worked out from m_now when they are read. end() launches store(), which saves the shift, prints
 * the report if wanted and may ask for the next biller, in that order. store() and print() hold
 * the page through a QPointer, because it can go away while they wait.
 */
#include "pages/day/end_shift_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/orders/boards.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "pages/day/billing_gate.h"
#include "pages/day/day_close_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/reports/report_rows.h"
#include "pages/widgets/tint.h"

namespace {

QVariantMap row(const QString &label, const QString &value)
{
    return {{"label", label}, {"value", value}};
}

}

void EndShiftController::start()
{
    // The query holds copies of the ids, as it runs apart from this call. A shift that cannot be
    // read leaves the figures at their defaults, and the page then has no heading and an opening
    // of 0.
    const auto now = [id = m_restaurantId, shiftId = m_shiftId](Tx &tx) {
        const JsonObject board = boardNow(tx, id, DocKind::shift);
        Now now{.shift = Shift::fromJson(shiftId, groupAt(board, shiftId.toStdString())), .figures = {}};
        if (now.shift)
            now.figures = shiftFigures(tx, id, *now.shift);
        return now;
    };
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_now, providers().get<AppDatabase>()->watch({docsTopic(m_restaurantId, DocKind::bill), docsTopic(m_restaurantId, "exp"), docsTopic(m_restaurantId, DocKind::shift)}, now));
}

QString EndShiftController::heading() const
{
    const auto &shift = m_now->shift;
    const qint64 now = providers().get<Clock>()->milliseconds();
    return shift ? shift->billerName + QStringLiteral(" · ") + timeText(shift->startedAt) + QStringLiteral(" – ") + timeText(now) : QString();
}

QVariantList EndShiftController::sales() const
{
    const SalesSummary &sales = m_now->figures.sales;
    QVariantList rows{row("Bills", QString::number(sales.bills)), row("Net sales", money(sales.netSales))};
    if (sales.unpaidBills > 0)
        rows << row(QStringLiteral("Unpaid (%1)").arg(sales.unpaidBills), money(sales.unpaidValue));
    if (sales.voidedBills > 0)
        rows << row(QStringLiteral("Cancelled (%1)").arg(sales.voidedBills), money(sales.voidedValue));
    return rows;
}

QVariantList EndShiftController::payments() const
{
    QVariantList rows;
    for (const Payment &payment : m_now->figures.sales.payments())
        rows << row(accountName(*m_accounts, payment.account), money(payment.amount));
    // No payments give one row with zero, so the list is not empty.
    return rows.isEmpty() ? QVariantList{row("None", money(0))} : rows;
}

QVariantList EndShiftController::tips() const
{
    const SalesSummary &sales = m_now->figures.sales;
    if (sales.tips <= 0)
        return {};
    QVariantList rows{row("Tips", money(sales.tips))};
    if (sales.cashTips > 0)
        rows << row("In cash", money(sales.cashTips));
    return rows;
}

QVariantList EndShiftController::drawer() const
{
    const ShiftFigures &figures = m_now->figures;
    QVariantList rows{row("Opening cash", money(m_now->shift ? m_now->shift->opening : 0)),
                      row(figures.sales.cashTips > 0 ? "Cash on bills and tips" : "Cash on bills", '+' + money(figures.cash))};
    if (figures.tipsPaidOut > 0)
        rows << row("Tips paid out", '-' + money(figures.tipsPaidOut));
    // The sign is written here and the amount passed without it: changedBills of -2500 becomes '-'
    // and money(2500).
    if (figures.changedBills != 0)
        rows << row(figures.changedLabel(), (figures.changedBills < 0 ? '-' : '+') + money(std::abs(figures.changedBills)));
    return rows;
}

qint64 EndShiftController::expectedCash() const
{
    return m_now->figures.expectedAfter(m_now->shift ? m_now->shift->opening : 0);
}

QString EndShiftController::note() const
{
    const QString series = m_now->shift ? m_now->shift->series.value_or(QString()) : QString();
    return QStringLiteral("Bills of this till (series %1) in the shift. Other cash expenses, dues and money in or out are not taken off here; the day close counts them.")
        .arg(series.isEmpty() ? QStringLiteral("–") : series);
}

QString EndShiftController::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString();
}

std::optional<qint64> EndShiftController::difference() const
{
    const auto counted = parsePaise(m_counted);
    // Text that is no amount gives no difference, which is not the same as a difference of 0.
    // Counted 498000 against expected 500000 paise gives -2000, so short cash is negative.
    return counted ? std::optional(*counted - expectedCash()) : std::nullopt;
}

QString EndShiftController::result() const
{
    return cashResult(difference(), [this](qint64 paise) { return money(paise); });
}

int EndShiftController::tone() const
{
    // Too much cash is a warning just as too little is.
    return !difference() ? Tint::Neutral : *difference() == 0 ? Tint::Success : Tint::Warning;
}

void EndShiftController::end()
{
    // store() reads the shift without a check and so relies on this one; m_saving keeps a second
    // press from storing the end twice.
    if (!m_saving && m_now->shift)
        launch(store(this));
}

Task<> EndShiftController::store(QPointer<EndShiftController> page)
{
    Shift shift = *page->m_now->shift;
    // The figures are copied before the first wait, so bills that arrive while saving do not alter
    // what is stored.
    shift.counted = typedCash(page->m_counted, needCount);
    shift.expected = page->expectedCash();
    shift.bills = page->m_now->figures.sales.bills;
    shift.net = page->m_now->figures.sales.netSales;
    shift.note = page->m_remark;
    const auto saving = during(page, &EndShiftController::m_saving);
    const auto orders = page->providers().get<OrdersRepository>();
    const QString restaurantId = page->m_restaurantId;
    shift = co_await orders->change(restaurantId, endShift, shift);
    if (!page)
        co_return;
    // Set as soon as the shift is stored, so isUnsaved() is false while printing and the question
    // for the next biller still run.
    page->m_isStored = true;
    showToast(page, shift.billerName + QStringLiteral("’s shift ended"), ToastKind::Success);
    if (page->m_prints)
        co_await print(page, shift);
    // The next biller is offered what was counted, or what was expected if nothing was. The page
    // may close during that question, so the last change uses the local copies and not the page.
    if (page && page->m_handsOver)
        if (const auto next = co_await askToStartShift(page, restaurantId, shift.billerKey, shift.counted ? shift.counted : shift.expected))
            co_await orders->change(restaurantId, nextBiller, shift, next->billerName);
    if (page)
        emit page->finished();
}

Task<> EndShiftController::print(QPointer<EndShiftController> page, Shift shift)
{
    if (!page->restaurant())
        co_return;
    // What the slip needs is copied before the wait, as printing may outlast the page.
    const Restaurant restaurant = *page->restaurant();
    const auto nameOf = [accounts = *page->m_accounts](const QString &id) { return accountName(accounts, id); };
    const auto slip = [=, name = restaurant.name, figures = page->m_now->figures](EscPos &slip) { shiftReport(slip, name, shift, figures, nameOf); };
    const auto printing = page->providers().get<PrintActions>();
    co_await printing->printOnBillPrinter(restaurant, slip, QStringLiteral("print the shift report"), pagePrintHost(page));
}

TILLORA_QML_TYPE("Tillora.Pages", EndShiftController)
#include "moc_end_shift_controller.cpp"
