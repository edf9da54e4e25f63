#pragma once
// A page on which people pay, in their browser. Whether they did, only the server knows.
#include "core/async/task.h"
#include <QUrl>
#include <memory>

class Providers;

class PaymentPage {
public:
    virtual ~PaymentPage() = default;
    static std::shared_ptr<PaymentPage> build(Providers &providers);

    // Ends when the person is back in the program; false when no browser opens.
    virtual Task<bool> visit(QUrl page) = 0;
};
