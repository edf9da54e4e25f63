// What comes out of printers after a bill is saved. It goes on while the next one is served, and also when the screen has gone.
#include "core/async/async.h"
#include "features/orders/orders_repository.h"
#include "features/selling/bill_flow.h"
#include "features/selling/kitchen_slips.h"
#include "features/hardware/cash_drawer.h"
#include "core/business_day.h"
#include "features/printing/print_actions.h"
#include "features/selling/restaurant_now.h"

// Decides which papers a saved bill needs and sends them to the printers in a coroutine that
// print() launches. The papers travel in one shared bundle: putOnPaper() settles what follows a
// payment, numbers the kitchen slips, prints them, and then leaves tokens and bill to
// printForGuest(). If the kitchen printing has to ask something, GuestFirst prints the guest's
// papers before the question is put. Both paths may reach printForGuest(), which empties the
// bundle as it goes, so nothing comes out twice.
KotSlip BillFlow::slipHead(std::optional<qint64> token) const
{
    return {.at = m_clock.seconds(), .type = m_cart.type, .by = m_now.actor().name,
            .customer = m_cart.customer ? std::optional(m_cart.customer->name) : std::nullopt, .token = token};
}

// Of a counter bill that has just been saved. A kitchen that has the order already hears only the news.
BillFlow::Papers BillFlow::papersOf(const Bill &bill, const CounterSave &save, const KitchenChanges &news, bool kitchenHasIt) const
{
    const KotSlip head = slipHead(bill.token);
    // A payment that comes with printsBill, as from sellByApp(), leaves paid empty, and
    // afterPayment() is skipped for it.
    Papers papers{.paid = save.payment && !save.printsBill ? std::optional(bill) : std::nullopt,
                  .slips = updateSlips(head, news, bill.lines, bill.kotNos, "Bill " + bill.number)};
    if (m_now.billing().printsKot() && !kitchenHasIt) {
        papers.slips << head;
        // A bill without KOT numbers gives 0 here, and putOnPaper() takes a number for such a slip
        // before it prints.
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
    // The callback holds the flow by shared pointer, so a problem can still be told after others
    // have let go of it.
    const auto show = [flow = shared_from_this()](const QString &problem) { flow->say(BillToast::Error, problem); };
    launch(show, putOnPaper(std::make_shared<Papers>(std::move(papers)), m_host ? m_host->printing() : nullptr));
}

// Asks what to do about the kitchen's printer once the guest has their bill.
class BillFlow::GuestFirst : public PrintHost {
public:
    GuestFirst(std::shared_ptr<BillFlow> flow, std::shared_ptr<Papers> papers, std::shared_ptr<PrintHost> host)
        : m_flow(std::move(flow)), m_papers(std::move(papers)), m_host(std::move(host))
    {
    }
    void tell(const QString &message) override { m_host->tell(message); }
    bool tellProblem(const QString &problem) override { return m_host->tellProblem(problem); }
    bool isShown() const override { return m_host->isShown(); }
    Task<std::optional<PrintQuestion::Answer>> ask(PrintQuestion question) override
    {
        // The real host is passed on, not this wrapper, so a question about the guest's own papers
        // doesn't come back through here.
        co_await m_flow->printForGuest(m_papers, m_host);
        co_return co_await m_host->ask(std::move(question));
    }
    Task<bool> addPrinter(PrinterRole role) override { co_return co_await m_host->addPrinter(role); }
    Task<> showPrinters() override { co_await m_host->showPrinters(); }

private:
    const std::shared_ptr<BillFlow> m_flow;
    const std::shared_ptr<Papers> m_papers;
    const std::shared_ptr<PrintHost> m_host;
};

Task<> BillFlow::putOnPaper(std::shared_ptr<Papers> papers, std::shared_ptr<PrintHost> host)
{
    const auto self = shared_from_this();
    const Restaurant restaurant = this->restaurant();
    if (papers->paid)
        co_await afterPayment(m_display, m_printing, restaurant, *papers->paid, m_now.accounts(), host);
    // Numbers are taken before anything goes to the kitchen. A slip that came with number 12 keeps
    // it, and only a 0 is replaced.
    for (KotSlip &slip : papers->slips) {
        if (slip.no == 0)
            slip.no = co_await m_orders->takeKot(restaurant.id, businessDay(m_clock.now(), restaurant.dayStartMinutes()));
    }
    // With no host there is no wrapper either, and the guest's papers just follow the kitchen's.
    const auto kitchenHost = host ? std::make_shared<GuestFirst>(self, papers, host) : nullptr;
    co_await m_prints->printKots(restaurant, papers->slips, kitchenHost, papers->tableId, papers->told);
    co_await printForGuest(papers, host);
}

// What is not printed yet.
Task<> BillFlow::printForGuest(std::shared_ptr<Papers> papers, std::shared_ptr<PrintHost> host)
{
    const auto self = shared_from_this();
    const Restaurant restaurant = this->restaurant();
    // The paper is taken out of the bundle before the wait. A second call that comes in meanwhile
    // finds it empty and prints nothing.
    if (const auto tokens = std::exchange(papers->tokens, {}))
        co_await m_prints->printTokens(restaurant, *tokens, host);
    if (const auto bill = std::exchange(papers->bill, {}))
        co_await m_prints->printBill(restaurant, *bill, host);
}
