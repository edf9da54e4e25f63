/*
 * Sends slips to print queues of the system and turns each outcome but success into a PrintFailure
 * that names the printer and says what went wrong. Here the address of a printer is the name of
 * its queue.
 */
#include "features/printing/printer_link.h"
#include "platform/print_queue.h"

namespace {

class QueueLink : public PrinterLink {
public:
    void send(const QString &queue, const QByteArray &slip, std::stop_token ending) override
    {
        const QString printer = "Printer \"" + queue + "\" ";
        // A PrintQueue is made for each call, so the link itself carries nothing over from one
        // slip to the next.
        switch (PrintQueue(queue).print(slip, std::move(ending))) {
        case PrintQueue::Outcome::Printed: return;
        case PrintQueue::Outcome::NotFound: throw PrintFailure(printer + "was not found.");
        case PrintQueue::Outcome::Refused: throw PrintFailure(printer + "refused the job.");
        case PrintQueue::Outcome::NotConnected: throw PrintFailure(printer + "is not connected. Check the cable and that it is switched on.");
        case PrintQueue::Outcome::Unfinished: throw PrintFailure(printer + "did not take the whole job.");
        }
    }

    std::optional<bool> reaches(const QString &queue) override { return PrintQueue(queue).isConnected(); }
};

}

std::unique_ptr<PrinterLink> queueLink()
{
    return std::make_unique<QueueLink>();
}
