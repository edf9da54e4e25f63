// What comes out of printers after a bill is saved. It goes on while the next one is served, and also when the screen has gone.
#include "core/async/async.h"
#include "features/billing/bill_flow.h"
#include "features/billing/kitchen_slips.h"
#include "features/hardware/cash_drawer.h"
#include "features/money/business_day.h"
#include "features/printing/print_actions.h"

KotSlip BillFlow::slipHead(std::optional<qint64> token) const
{
    return {.at = m_clock.seconds(), .type = m_cart.type, .by = m_now.actor().name,
            .customer = m_cart.customer ? std::optional(m_cart.customer->name) : std::nullopt, .token = token};
}

// Of a counter bill that has just been saved. A kitchen that has the order already hears only the news.
BillFlow::Papers BillFlow::papersOf(const Bill &bill, const CounterSave &save, const KitchenChanges &news, bool kitchenHasIt) const
{
    const KotSlip head = slipHead(bill.token);
    Papers papers{.payments = save.printsBill ? Payments() : bill.payments,
                  .slips = updateSlips(head, news, bill.lines, bill.kotNos, "Bill " + bill.number)};
    if (m_now.billing().printsKot() && !kitchenHasIt) {
        papers.slips << head;
        papers.slips.last().no = bill.kotNos.value(0);
        papers.slips.last().lines = bill.lines;
        papers.tokens = bill;
    }
    if (save.printsBill || m_now.billing().printsBill())
        papers.bill = bill;
    return papers;
}

void BillFlow::print(Papers papers)
{
    const auto show = [flow = shared_from_this()](const QString &problem) { flow->say(BillToast::Error, problem); };
    launch(show, putOnPaper(std::move(papers), m_host ? m_host->printing() : nullptr));
}

Task<> BillFlow::putOnPaper(Papers papers, std::shared_ptr<PrintHost> host)
{
    const auto self = shared_from_this();
    const Restaurant restaurant = this->restaurant();
    if (!papers.payments.isEmpty())
        co_await openDrawerAfterPayment(m_printing, restaurant.id, papers.payments, m_now.accounts(), host);
    for (KotSlip &slip : papers.slips) {
        if (slip.no == 0)
            slip.no = co_await m_orders->takeKot(restaurant.id, businessDay(m_clock.now(), restaurant.dayStartMinutes()));
    }
    co_await m_prints->printKots(restaurant, papers.slips, host, papers.tableId);
    if (papers.tokens)
        co_await m_prints->printTokens(restaurant, *papers.tokens, host);
    if (papers.bill)
        co_await m_prints->printBill(restaurant, *papers.bill, host);
}
