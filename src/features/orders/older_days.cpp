#include "features/orders/older_days.h"
#include "features/orders/day_bills.h"

static constexpr int daysKeptHere = 7;

std::shared_ptr<OlderDays> OlderDays::build(Providers &providers)
{
    return std::make_shared<OlderDays>(providers.get<OrdersRepository>());
}

bool OlderDays::isMissing(const QString &restaurantId, int day, int today) const
{
    return day <= shiftedDay(today, -daysKeptHere) && !m_fetched.contains({restaurantId, day});
}

Task<> OlderDays::fetch(QString restaurantId, int day)
{
    const auto self = shared_from_this();
    const std::pair<QString, int> which(restaurantId, day);
    m_fetched.insert(which);
    try {
        co_await m_orders->loadDay(restaurantId, day);
    } catch (...) {
        m_fetched.erase(which);
        throw;
    }
}
