#include "platform/payment_page.h"
#include "core/async/question.h"
#include "platform/opening.h"
#include <QEvent>
#include <QGuiApplication>

namespace {

// Somebody is back when a window of the program gets the focus again. Where the browser never took it, a tap or key tells.
class Return : public QObject {
public:
    explicit Return(Question *back) : QObject(back), m_back(back)
    {
        qApp->installEventFilter(this);
    }

private:
    bool eventFilter(QObject *, QEvent *event) override
    {
        const QEvent::Type type = event->type();
        if (type == QEvent::ApplicationStateChange || type == QEvent::MouseButtonPress || type == QEvent::TouchBegin || type == QEvent::KeyPress)
            if (qGuiApp->applicationState() == Qt::ApplicationActive)
                m_back->answer(true);
        return false;
    }

    Question *m_back;
};

class Browser : public PaymentPage {
    Task<bool> visit(QUrl page) override
    {
        if (!co_await openLink(page))
            co_return false;
        std::unique_ptr<Question> waiting;
        const auto wait = [&waiting](std::unique_ptr<Question> back) {
            new Return(back.get());
            waiting = std::move(back);
        };
        co_await ask(wait);
        co_return true;
    }
};

}

std::shared_ptr<PaymentPage> PaymentPage::build(Providers &)
{
    return std::make_shared<Browser>();
}
