/*
 * Makes a sample bill or KOT from a restaurant's settings and menu, and either writes it into an
 * EscPos slip or sends it to a printer. Both ways build on kotOf and billOf, so the preview and
 * the test print start from the same content. For paper, SampleJob wraps the sample as a job that
 * runPrint carries out.
 */
#include "features/setup/billing_samples.h"
#include "features/billing/billing_settings.h"
#include "features/printing/logo_raster.h"
#include "features/printing/paper_job.h"
#include "features/printing/station_split.h"
#include "features/printing/test_slips.h"

namespace {

KotSlip kotOf(const BillingSample &sample)
{
    return sampleKot(sample.menu, sample.by, sample.now);
}

// Without payInto the sample is paid in cash. With it, the slip brings the account's name and UPI
// id along itself, so nothing here looks the account up among the stored ones.
BillSlip billOf(const BillingSample &sample)
{
    const auto &payInto = sample.payInto;
    BillSlip slip{.bill = sampleBill(sample.restaurant, sample.menu, payInto ? payInto->accountId : "cash", sample.by, sample.now),
                  .accountNames = {{"cash", "Cash"}}};
    if (payInto) {
        slip.accountNames.insert(payInto->accountId, "UPI");
        slip.upiId = payInto->upiId;
    }
    return slip;
}

class SampleJob : public PaperJob {
public:
    // The base class reads the id before the sample is moved from. m_missing is built from
    // m_sample, not from the emptied parameter, so m_sample must stay declared before it.
    SampleJob(std::shared_ptr<PrintService> service, BillingSample sample)
        : PaperJob(sample.restaurant.id), m_service(std::move(service)), m_sample(std::move(sample)), m_missing(KotPrint::all(kotOf(m_sample)))
    {
    }
    QString what() const override { return m_sample.isKot ? "print the test KOT" : "print the test bill"; }
    PrinterRole role() const override { return m_sample.isKot ? PrinterRole::Kot : PrinterRole::Bill; }
    // A KOT only needs some printer to exist; for a bill the base class decides.
    bool canPrint(const Printers &printers) const override { return m_sample.isKot ? !printers.isEmpty() : PaperJob::canPrint(printers); }

    Task<PrintReport> print() override
    {
        if (!m_sample.isKot)
            co_return co_await m_service->bill(m_sample.restaurant, billOf(m_sample));
        const KotReport report = co_await m_service->kot(m_sample.restaurant, m_sample.menu, m_missing);
        // Kept for the next call of print() on this job, which then asks only for what did not
        // come out this time.
        m_missing = report.missing;
        co_return report;
    }

private:
    const std::shared_ptr<PrintService> m_service;
    const BillingSample m_sample;
    // Starts as the whole KOT.
    KotPrint m_missing;
};

}

void writeSample(EscPos &slip, const BillingSample &sample, const QByteArray &logo)
{
    if (!sample.isKot)
        return billTicket(slip, sample.restaurant, billOf(sample), rasterizeLogo(logo, slip.paper().mm, ReceiptSettings::billLogoSize(sample.restaurant)));
    KotSlip kot = kotOf(sample);
    if (!BillingSettings::of(sample.restaurant).splitKotByStation)
        return kotTicket(slip, sample.restaurant, kot);
    // With three stations, the ticket gets the first one's lines and name, numbered 1 of 3.
    const QList<StationLines> stations = splitByStation(kot.lines, sample.menu);   // of which the first one's shows
    kot.lines = stations.first().lines;
    kotTicket(slip, sample.restaurant, kot, {stations.first().station.name, 1, stations.size()});
}

Task<bool> printBillingSample(Providers &providers, BillingSample sample, std::shared_ptr<PrintHost> host)
{
    const auto service = providers.get<PrintService>();
    co_return co_await runPrint(service, std::make_shared<SampleJob>(service, sample), host);
}
