/*
 * Loads the bills of several days one after another and counts the days that failed. An
 * ApiException costs only its own day, while after an AppException the remaining days are counted
 * as missed without being tried.
 */
#include "features/orders/fetch_days.h"
#include "core/errors/errors.h"
#include "features/orders/orders_repository.h"

Task<int> fetchDays(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QList<int> days, std::function<bool(int done)> step)
{
    int missed = 0;
    bool isReached = true;                   // else each day would wait for an answer that doesn't come
    // Days left when `step` says no aren't counted. If the second of five days throws an
    // AppException, the result is 4.
    for (int done = 0; done < days.size() && step(done); ++done) {
        try {
            if (isReached)
                co_await orders->loadDay(restaurantId, days[done]);
            missed += !isReached;
        } catch (const ApiException &) {
            ++missed;
        } catch (const AppException &) {
            ++missed;
            isReached = false;
        }
    }
    co_return missed;
}
