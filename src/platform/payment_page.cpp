#include "platform/payment_page.h"
#include "core/async/question.h"
#include "platform/opening.h"
#include <QElapsedTimer>
#include <QEvent>
#include <QGuiApplication>

namespace {

// Somebody is back when a window of the program gets the focus again. Where the browser never took it, a tap or key tells, but not the
// second one of who tapped twice.
class Return : public QObject {
public:
    explicit Return(Question *back) : QObject(back), m_back(back)
    {
        m_open.start();
        qApp->installEventFilter(this);
    }

private:
    bool eventFilter(QObject *, QEvent *event) override
    {
        const QEvent::Type type = event->type();
        const bool isTap = type == QEvent::MouseButtonPress || type == QEvent::TouchBegin || type == QEvent::KeyPress;
        if ((type == QEvent::ApplicationStateChange || (isTap && m_open.hasExpired(1000))) && qGuiApp->applicationState() == Qt::ApplicationActive)
            m_back->answer(true);
        return false;
    }

    Question *m_back;
    QElapsedTimer m_open;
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
