#pragma once
// Something on its way to paper, for as long as it takes: a person is asked what to do when it doesn't print.
#include "features/printing/kot_routing.h"
#include "features/printing/print_host.h"
#include "features/printing/print_service.h"

class PaperJob {
public:
    explicit PaperJob(QString restaurantId) : m_restaurantId(std::move(restaurantId)) {}
    virtual ~PaperJob() = default;

    const QString &restaurantId() const { return m_restaurantId; }
    virtual QString what() const = 0;                          // "print the bill"
    virtual Task<PrintReport> print() = 0;                     // what is not on paper yet; called again when the person wants that
    virtual PrinterRole role() const { return PrinterRole::Bill; }
    virtual bool canPrint(const Printers &printers) const { return billPrinter(printers); }   // here at all
    virtual std::optional<QString> dismiss() const { return std::nullopt; }
    // Where there is no printer. Elsewhere: those who need it read it on another device.
    enum class NoPrinter { Ask, Say, Elsewhere };
    virtual Task<NoPrinter> withoutPrinter() { co_return NoPrinter::Ask; }
    virtual Task<> printerDeclined() { co_return; }            // by the person who was asked
    virtual QString toSay() const { return {}; }               // what somebody has to do in its place
    virtual Task<> askInstead(QString /*message*/) { co_return; }          // for that: it stays to be read
    virtual bool isChange() const { return false; }            // of what the kitchen makes already: several may come at once

    // Other devices that could do it.
    virtual QString takers() const { return {}; }              // their names; empty: there are none
    virtual QString label() const { return {}; }               // "Bill INV-012"
    virtual Task<> handOver() { co_return; }
    virtual Task<bool> leaves() { co_return true; }            // this device, for whoever else has it

private:
    const QString m_restaurantId;
};

// Whether all of it is on paper, or on its way to another device. Without a host it prints all the same. Never throws.
Task<bool> runPrint(std::shared_ptr<PrintService> service, std::shared_ptr<PaperJob> job, std::shared_ptr<PrintHost> host);
