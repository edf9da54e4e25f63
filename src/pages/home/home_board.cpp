#include "pages/home/home_board.h"
#include "core/minutes.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/money/business_day.h"
#include "features/orders/bill_documents.h"
#include "features/auth/session_controller.h"
#include <QLocale>

namespace {

constexpr qsizetype mostRecent = 5;

QString iconOf(OrderType type)
{
    switch (type) {
    case OrderType::Takeaway: return QStringLiteral("takeaway");
    case OrderType::Delivery: return QStringLiteral("delivery");
    case OrderType::DineIn: return QStringLiteral("tables");
    default: return QStringLiteral("receipt");
    }
}

QString stateOf(const Bill &bill)
{
    if (bill.status == BillStatus::Voided)
        return QStringLiteral("Cancelled");
    return bill.isSettled() ? QString() : QStringLiteral("Payment pending");
}

RecentBill rowOf(const Bill &bill, const QString &symbol)
{
    const QDateTime at = QDateTime::fromSecsSinceEpoch(bill.createdAt);
    const QString items = bill.itemCount() == 1 ? QStringLiteral("1 item") : QString::number(bill.itemCount()) + " items";
    return {.id = bill.id,
            .number = bill.number,
            .detail = QStringList{QLocale::c().toString(at, "h:mm AP"), bill.typeLabel(), items}.join(QStringLiteral(" · ")),
            .amount = formatPaise(bill.total, symbol),
            .icon = iconOf(bill.type),
            .state = stateOf(bill),
            .isDue = !bill.isSettled()};
}

}

void HomeBoard::start()
{
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &HomeBoard::follow);
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, &HomeBoard::follow);
    follow();
}

void HomeBoard::follow()
{
    const SignedIn *signedIn = providers().get<SessionController>()->whoIsSignedIn();
    if (!signedIn)
        return;   // the program leaves this page at once
    m_restaurant = signedIn->activeRestaurant();
    const int today = businessDay(providers().get<Clock>()->now(), m_restaurant->dayStartMinutes());
    const auto bills = billsOfDayProvider(providers(), m_restaurant->id, today);
    if (bills != m_bills) {
        if (m_bills)
            m_bills->disconnect(this);
        m_bills = bills;
        connect(m_bills.get(), &LiveBase::changed, this, &HomeBoard::show);
    }
    show();
}

void HomeBoard::show()
{
    const QString symbol = currencySymbol(m_restaurant->currencyCode());
    const QList<Bill> bills = m_bills->valueOr({});
    std::vector<RecentBill> latest;
    for (const Bill &bill : bills.first(std::min(bills.size(), mostRecent)))
        latest.push_back(rowOf(bill, symbol));
    m_recent.show(std::move(latest));
    emit changed();
}

QString HomeBoard::sales() const
{
    if (!m_bills)
        return {};
    const qint64 total = summarise(m_bills->valueOr({})).sum;
    return formatPaise((total + 50) / 100 * 100, currencySymbol(m_restaurant->currencyCode()));
}

int HomeBoard::billCount() const
{
    return m_bills ? int(summarise(m_bills->valueOr({})).count) : 0;
}

TILLORA_QML_TYPE("Tillora.Pages", HomeBoard)
#include "moc_home_board.cpp"
