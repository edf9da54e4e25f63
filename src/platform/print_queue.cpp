/*
 * Lists the CUPS queues of this computer and sends raw bytes to one of them. print() keeps one
 * connection for its whole course: it asks for the state of the queue, makes a job, hands over the
 * bytes, then asks for the job's state until the job ends or time runs out. Questions go through
 * ask(), whose null the callers turn into an outcome.
 */
#include "platform/print_queue.h"
#include <QDeadlineTimer>
#include <QThread>
#include <cups/cups.h>
#include <memory>
#include <optional>
#include <span>

namespace {

using Outcome = PrintQueue::Outcome;

template <auto free>
struct Free {
    template <class T>
    void operator()(T *thing) const { free(thing); }
};
using Server = std::unique_ptr<http_t, Free<httpClose>>;
using Message = std::unique_ptr<ipp_t, Free<ippDelete>>;

Server connect()
{
    constexpr int limit = 3000;
    return Server(httpConnect2(cupsServer(), ippPort(), nullptr, AF_UNSPEC, cupsEncryption(), 1, limit, nullptr));
}

// Asks about a queue, or about one of its jobs. Null when there is no such queue.
Message ask(http_t *server, ipp_op_t what, const char *queue, const char *attribute, int job = 0)
{
    char address[HTTP_MAX_URI];
    // The coding turns a space in the queue's name into %20. An address too long for the buffer
    // ends here too.
    if (!server || httpAssembleURIf(HTTP_URI_CODING_ALL, address, sizeof address, "ipp", nullptr, "localhost", 0, "/printers/%s", queue) < HTTP_URI_STATUS_OK)
        return nullptr;
    ipp_t *question = ippNewRequest(what);   // sending it frees it
    ippAddString(question, IPP_TAG_OPERATION, IPP_TAG_URI, "printer-uri", nullptr, address);
    if (job)
        ippAddInteger(question, IPP_TAG_OPERATION, IPP_TAG_INTEGER, "job-id", job);
    // The constant tag makes CUPS keep the pointer instead of a copy, so `attribute` has to
    // outlive the request. The callers pass literals.
    ippAddString(question, IPP_TAG_OPERATION, IPP_CONST_TAG(IPP_TAG_KEYWORD), "requested-attributes", nullptr, attribute);
    Message answer(cupsDoRequest(server, question, "/"));
    // Higher codes are errors. The move has to be spelled out, as a conditional expression doesn't
    // move a local by itself.
    return answer && ippGetStatusCode(answer.get()) <= IPP_STATUS_OK_EVENTS_COMPLETE ? std::move(answer) : nullptr;
}

// Set aside by somebody, or by CUPS after a fault. That a printer is off shows only in a job that nobody takes.
bool isStopped(ipp_t *printer)
{
    ipp_attribute_t *state = ippFindAttribute(printer, "printer-state", IPP_TAG_ENUM);
    return state && ippGetInteger(state, 0) == IPP_PSTATE_STOPPED;
}

Message printerState(http_t *server, const char *queue)
{
    return ask(server, IPP_OP_GET_PRINTER_ATTRIBUTES, queue, "printer-state");
}

// Nothing while it is still to be printed.
std::optional<Outcome> outcomeOf(http_t *server, const char *queue, int job)
{
    const Message answer = ask(server, IPP_OP_GET_JOB_ATTRIBUTES, queue, "job-state", job);
    ipp_attribute_t *state = ippFindAttribute(answer.get(), "job-state", IPP_TAG_ENUM);
    // Without an answer the job counts as aborted, which ends the wait in print().
    switch (state ? ippGetInteger(state, 0) : IPP_JSTATE_ABORTED) {
    case IPP_JSTATE_COMPLETED: return Outcome::Printed;
    case IPP_JSTATE_CANCELED:
    case IPP_JSTATE_ABORTED: return Outcome::Unfinished;
    default: return std::nullopt;
    }
}

int start(http_t *server, const char *queue, const QByteArray &bytes)
{
    constexpr const char *title = "Tillora";
    const int job = cupsCreateJob(server, queue, title, 0, nullptr);
    if (job == 0)
        return 0;
    const bool isTaken = cupsStartDocument(server, queue, job, title, CUPS_FORMAT_RAW, 1) == HTTP_STATUS_CONTINUE
                         && cupsWriteRequestData(server, bytes.constData(), size_t(bytes.size())) == HTTP_STATUS_CONTINUE;
    // Finishing comes first in the condition, so that the request is closed and its answer read
    // even when the bytes weren't taken.
    if (cupsFinishDocument(server, queue) <= IPP_STATUS_OK_EVENTS_COMPLETE && isTaken)
        return job;
    // The last 1 removes the job altogether, not only its printing.
    cupsCancelJob2(server, queue, job, 1);
    return 0;
}

}

QStringList PrintQueue::all()
{
    const Server server = connect();
    cups_dest_t *found = nullptr;
    const int count = server ? cupsGetDests2(server.get(), &found) : 0;
    QStringList names;
    for (const cups_dest_t &queue : std::span(found, size_t(count))) {
        // Null without that option, which qstrcmp() takes as different from "true": the queue is
        // listed. An instance is a second set of options for the same queue and would repeat its
        // name.
        const char *isTemporary = cupsGetOption("printer-is-temporary", queue.num_options, queue.options);
        if (!queue.instance && qstrcmp(isTemporary, "true") != 0)   // office printers in the network that nobody has set up
            names << QString::fromUtf8(queue.name);
    }
    cupsFreeDests(count, found);
    return names;
}

Outcome PrintQueue::print(const QByteArray &bytes, std::stop_token ending) const
{
    const QByteArray name = m_name.toUtf8();
    const char *queue = name.constData();
    const Server server = connect();
    const Message printer = printerState(server.get(), queue);
    if (!printer)
        return Outcome::NotFound;
    if (isStopped(printer.get()))
        return Outcome::NotConnected;
    const int job = start(server.get(), queue, bytes);
    if (job == 0)
        return Outcome::Refused;
    constexpr qint64 moment = 2000;
    for (QDeadlineTimer end(m_patience); !end.hasExpired(); QThread::msleep(50)) {
        if (const auto outcome = outcomeOf(server.get(), queue, job))
            return *outcome;
        // Only ever shortens the wait: with 12000 left it becomes 2000, and on the next pass the
        // 1950 left stay as they are.
        if (ending.stop_requested())
            end.setRemainingTime(std::min(end.remainingTime(), moment));
    }
    // With 0 the job is cancelled but not purged, so its state can still be asked for below.
    cupsCancelJob2(server.get(), queue, job, 0);
    return outcomeOf(server.get(), queue, job) == Outcome::Printed ? Outcome::Printed : Outcome::NotConnected;   // perhaps at the last moment
}

bool PrintQueue::isConnected() const
{
    // The connection and the name are temporaries that last until the end of this statement. The
    // answer doesn't need them afterwards.
    const Message printer = printerState(connect().get(), m_name.toUtf8().constData());
    return printer && !isStopped(printer.get());
}
