/*
 * Takes a PaperJob to paper, to another device or to a message for the person, and reports whether
 * one of the first two worked. runPrint loops: it reads the printers, prints, and on a problem
 * asks the host whether to try again, hand over or stop. The job decides what its texts, takers
 * and fallbacks are; the functions here only decide the order. The host may be null or its window
 * may go away during any wait, so isThere is checked again after questions.
 */
#include "features/printing/paper_job.h"

namespace {

using Host = std::shared_ptr<PrintHost>;
using Answer = std::optional<PrintQuestion::Answer>;

// False: the person who wanted the slip is at no window any more.
bool tellProblem(const Host &host, const QString &problem)
{
    if (host)
        return host->tellProblem(problem);
    qWarning("%s", qPrintable(problem));   // the printers' health shows it, too
    return true;
}

bool isThere(const Host &host)
{
    return host && host->isShown();
}

// Whoever has it there can see it. Else the person reads what that means.
Task<bool> isElsewhere(std::shared_ptr<PaperJob> job)
{
    if (co_await job->leaves())
        co_return true;
    const QString instead = job->toSay();
    co_await job->askInstead("No connection. " + (instead.isEmpty() ? job->label() + " prints once there is one." : instead));
    co_return false;
}

Task<bool> handOver(std::shared_ptr<PaperJob> job, Host host)
{
    // Read before the hand-over, because that may change the answer: KotJob first leaves out
    // cancelled lines, and with them perhaps a station.
    const QString takers = job->takers();
    std::exception_ptr failure;
    try {
        co_await job->handOver();
    } catch (...) {
        failure = std::current_exception();
    }
    if (failure) {
        tellProblem(host, "Could not send: " + messageOf(failure));
        co_return false;
    }
    if (!co_await isElsewhere(job))
        co_return false;
    if (host)
        host->tell(job->label() + " sent to " + takers);
    co_return true;
}

// Whether there is a printer now.
Task<bool> connectPrinter(std::shared_ptr<PaperJob> job, Host host)
{
    const bool isBill = job->role() == PrinterRole::Bill;
    const PrintQuestion question{
        .isFailure = false,
        .title = isBill ? "Connect a bill printer" : "Connect a KOT printer",
        .message = isBill ? "This device has no bill printer. Connect one to " + job->what() + ". It also prints day close reports."
                          : "This device has no printer for the kitchen. Connect a KOT printer to " + job->what() + '.',
        .main = isBill ? "Connect bill printer" : "Connect KOT printer",
        .dismiss = job->dismiss(),
    };
    if (!isThere(host)) {
        // Where the job has something to say instead, runPrint tells that after this returns
        // false, so the person doesn't get two messages.
        if (job->toSay().isEmpty())
            tellProblem(host, question.message);
        co_return false;
    }
    const Answer answer = co_await host->ask(question);
    // No answer from a window that is still shown is a refusal, which the job may remember. A
    // window that went away has refused nothing.
    if (!answer && isThere(host))
        co_await job->printerDeclined();
    co_return answer && isThere(host) && co_await host->addPrinter(job->role());
}

// By now the person may be at the next bill: they are told whose paper is missing, and that only the paper is.
Task<Answer> askAboutFailure(std::shared_ptr<PrintService> service, std::shared_ptr<PaperJob> job, Host host, QStringList problems)
{
    const QString takers = job->takers();
    if (job->role() == PrinterRole::Bill && !job->label().isEmpty())
        problems << job->label() + " is saved.";
    const PrintQuestion question{
        .title = "Could not " + job->what(),
        .message = problems.join('\n'),
        .main = QStringLiteral("Try again"),
        .handOver = takers.isEmpty() ? std::nullopt : std::optional("Send to " + takers),
        .settings = QStringLiteral("Printer settings"),
        .dismiss = job->dismiss(),
    };
    const bool isKept = !job->label().isEmpty();            // the power may fail while this is open
    if (isKept)
        co_await service->unprinted().keep(job->restaurantId(), job->label());
    // Settings opens the printers and then asks the same question again. Any other answer, or a
    // dismissal at a shown window, ends the loop and drops the kept entry.
    while (isThere(host)) {
        const Answer answer = co_await host->ask(question);
        if (answer ? answer != PrintQuestion::Settings : isThere(host)) { // a page that goes away has answered nothing
            if (isKept)
                co_await service->unprinted().drop(job->restaurantId(), job->label());
            co_return answer;
        }
        if (isThere(host))
            co_await host->showPrinters();
    }
    // The window went away without an answer. The kept entry is dropped only if tellProblem
    // reached somebody; otherwise it stays among the unprinted.
    if (tellProblem(host, question.message) && isKept)
        co_await service->unprinted().drop(job->restaurantId(), job->label());
    co_return std::nullopt;
}

Task<PrintReport> printNow(std::shared_ptr<PaperJob> job)
{
    std::exception_ptr failure;
    try {
        co_return co_await job->print();
    } catch (...) {
        failure = std::current_exception();
    }
    // An exception becomes an ordinary problem in the report, so runPrint offers the same choices
    // as for a printer that failed.
    co_return PrintReport{.problems = {"Printing failed: " + messageOf(failure)}};
}

}

Task<bool> runPrint(std::shared_ptr<PrintService> service, std::shared_ptr<PaperJob> job, std::shared_ptr<PrintHost> host)
{
    for (;;) {
        // Read again in each round, since the person may have connected or changed a printer in
        // the meantime.
        const Printers printers = co_await service->printers(job->restaurantId());
        if (!job->canPrint(printers)) {
            if (!job->takers().isEmpty())
                co_return co_await handOver(job, host);
            const PaperJob::NoPrinter way = co_await job->withoutPrinter();
            if (way == PaperJob::NoPrinter::Elsewhere)
                co_return co_await isElsewhere(job);
            // After a printer was added the loop starts over and checks canPrint again, rather
            // than assuming that the new one suits this job.
            if (way == PaperJob::NoPrinter::Ask && co_await connectPrinter(job, host))
                continue;
            const QString instead = job->toSay().isEmpty() ? QString() : "No printer here. " + job->toSay();
            // A change goes to askInstead, where it stays to be read, because several may come at
            // once and a passing message could be missed.
            if (job->isChange())
                co_await job->askInstead(instead);
            else if (!instead.isEmpty())     // as with each KOT there
                tellProblem(host, instead);
            co_return false;
        }
        const PrintReport report = co_await printNow(job);
        if (report.problems.isEmpty())
            co_return true;
        const Answer answer = co_await askAboutFailure(service, job, host, report.problems);
        if (answer == PrintQuestion::HandOver)
            co_return co_await handOver(job, host);
        // Only Main leads to another round. A dismissal and a window that went away both end here.
        if (answer != PrintQuestion::Main)
            co_return false;
    }
}
