#pragma once
// The bills of days that sync doesn't keep here. The cloud account has them.
#include "features/orders/orders_repository.h"
#include <set>

class OlderDays : public std::enable_shared_from_this<OlderDays> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<OlderDays> build(Providers &providers);
    explicit OlderDays(std::shared_ptr<OrdersRepository> orders) : m_orders(std::move(orders)) {}

    // A few bills of such a day may be here, as when one was settled late. So each is fetched once a session; again after a failure.
    bool isMissing(const QString &restaurantId, int day, int today) const;
    Task<> fetch(QString restaurantId, int day);

private:
    std::shared_ptr<OrdersRepository> m_orders;
    std::set<std::pair<QString, int>> m_fetched;
};
