/*
 * Lists this outlet's transfers, either the incoming or the outgoing ones, a page at a time.
 * load() fetches a page into m_transfers and update() turns them into rows. A change in the
 * repository runs update() alone, which looks up the outlet names again without fetching
 * transfers. Switching, refreshing and loading more all go through load(), where only the latest
 * call may deliver.
 */
#include "pages/outlets/transfers_controller.h"
#include "core/clock.h"
#include "core/widgets/qml_type.h"
#include "features/home/summary_texts.h"
#include "pages/outlets/outlet_names.h"
#include "pages/outlets/transfer_tint.h"

// Today's times go without a date, as "9:15 am", and others as "31/12 9:15 am". The C locale keeps
// this the same whatever the system's language.
static QString whenText(qint64 at, const QDateTime &now)
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(at);
    return QLocale::c().toString(time, time.date() == now.date() ? u"h:mm ap" : u"d/M h:mm ap");
}

void TransfersController::start()
{
    followRestaurant();
    followMinutes();
    connect(providers().get<OutletsRepository>().get(), &OutletsRepository::changed, this, &TransfersController::update);
}

QList<Outlet> TransfersController::chain() const
{
    return providers().get<OutletsRepository>()->chainOf(m_restaurantId);
}

void TransfersController::update()
{
    const QList<Outlet> outlets = chain();
    const QDateTime now = providers().get<Clock>()->now();
    std::vector<TransferRow> rows;
    for (const Transfer &transfer : m_transfers) {
        const bool isIncoming = transfer.destination == m_restaurantId;
        QStringList about{counted(transfer.lines.size(), "item")};
        // A request that is still open has sent nothing yet, so no value is shown for it.
        if (transfer.status != TransferStatus::Requested && transfer.sentValue() > 0)
            about << money(transfer.sentValue());
        about << whenText(transfer.changedAt, now);
        if (transfer.shortValue() > 0)
            about << "short " + money(transfer.shortValue());
        rows.push_back({.id = transfer.id, .transfer = QVariant::fromValue(transfer),
                        .name = (isIncoming ? "From " : "To ") + outletName(outlets, isIncoming ? transfer.source : transfer.destination, "Another outlet"),
                        .detail = about.join(" · "), .label = transfer.label(), .status = transferStatusLabel(transfer.status), .tone = tintOf(transfer.status)});
    }
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

void TransfersController::setIncoming(bool incoming)
{
    if (incoming == m_isIncoming)
        return;
    m_isIncoming = incoming;
    // Emptied before the fetch, so that the rows of the former side don't stand under the new one
    // while it loads.
    m_transfers.clear();
    update();
    refresh();
}

void TransfersController::refresh()
{
    ::launch("The names of the outlets", providers().get<OutletsRepository>()->loadChain(m_restaurantId));
    launch(load(this, {}));
}

void TransfersController::loadMore()
{
    if (hasMore())
        launch(load(this, m_transfers.last().changedAt));
}

Task<> TransfersController::load(QPointer<TransfersController> self, std::optional<qint64> before)
{
    // Each call takes a number. If call 4 is answered after call 5 began, m_load is 5, so the
    // answer is dropped and m_loading is left for call 5 to clear.
    const int load = ++self->m_load;
    self->m_loading = true;
    self->m_error.clear();
    emit self->changed();
    std::optional<OutletsRepository::Page> page;
    QString error;
    try {
        page = co_await self->providers().get<OutletsRepository>()->transfers(self->m_restaurantId, self->m_isIncoming ? OutletsRepository::Box::In : OutletsRepository::Box::Out, before);
    } catch (...) {
        error = messageOf(std::current_exception()) + " Transfers need the internet.";
    }
    if (!self || self->m_load != load)
        co_return;
    self->m_loading = false;
    self->m_error = error;
    // After a failure the transfers already loaded stay, next to the error. With before set the
    // page is appended, otherwise it replaces the list.
    if (page) {
        self->m_transfers = before ? self->m_transfers + page->transfers : page->transfers;
        self->m_hasMore = page->more;
    }
    self->update();
}

QString TransfersController::emptyTitle() const
{
    return m_isIncoming ? QStringLiteral("Nothing coming in") : QStringLiteral("Nothing sent yet");
}

QString TransfersController::emptyMessage() const
{
    // Exactly one, not fewer: an empty chain may just not be loaded yet, and says nothing about
    // other outlets.
    if (chain().size() == 1)
        return QStringLiteral("Transfers move stock between the outlets of one owner. Add another outlet first.");
    return m_isIncoming ? QStringLiteral("Stock other outlets send here, and what you request from them, shows here.")
                        : QStringLiteral("Stock sent from here, and requests other outlets made to you, show here.");
}

bool TransfersController::canMove() const
{
    return can("stock") && hasOthers(chain());
}

TILLORA_QML_TYPE("Tillora.Pages", TransfersController)
#include "moc_transfers_controller.cpp"
