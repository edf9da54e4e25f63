#pragma once
// The page in the browser on which people pay, and what a test has them do there before they come back.
#include "platform/payment_page.h"
#include <functional>

class PlayedPayments : public PaymentPage {
public:
    std::function<void(const QUrl &page)> pay = [](const QUrl &) {};

    Task<bool> visit(QUrl page) override
    {
        pay(page);
        co_return true;
    }
};
