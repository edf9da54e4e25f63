/*
 * Visits a payment page through a fake xdg-open and checks what ends the visit: neither the
 * opener's exit nor the first tap on the window, but a later tap. A visit with no opener to be
 * found must give false. PATH decides which opener runs, so it is changed for each part and put
 * back at the end.
 */
#include "platform/payment_page.h"
#include "core/async/async.h"
#include "core/providers.h"
#include "support/wait.h"
#include <QFile>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QTemporaryDir>
#include <QWindow>
#include <gtest/gtest.h>

// The page lies in the browser: only coming back to the program ends it.
TEST(PaymentPage, LastsUntilSomebodyIsBack)
{
    const QByteArray path = qgetenv("PATH");
    const QTemporaryDir programs;
    QFile opener(programs.filePath("xdg-open"));
    ASSERT_TRUE(opener.open(QFile::WriteOnly));
    opener.write("#!/bin/sh\nexit 0\n");
    opener.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    // Writes the script out; Linux also refuses to run a file that is still open for writing.
    opener.close();
    QWindow window;
    window.show();
    window.requestActivate();
    ASSERT_TRUE(spinUntil([] { return qGuiApp->applicationState() == Qt::ApplicationActive; }));

    Providers providers;
    const auto page = providers.get<PaymentPage>();
    std::optional<bool> ended;
    // Takes parameters instead of captures: a coroutine copies its parameters into its own frame,
    // while captures stay in the lambda object.
    const auto pay = [](std::shared_ptr<PaymentPage> page, std::optional<bool> *ended) -> Task<> { *ended = co_await page->visit(QUrl("https://pay.example/1")); };
    qputenv("PATH", programs.path().toUtf8() + ':' + path);
    launch("paying", pay(page, &ended));
    EXPECT_FALSE(spinUntil([&] { return ended.has_value(); }, 300));
    const auto tap = [&window] {
        QMouseEvent press(QEvent::MouseButtonPress, QPointF(1, 1), QPointF(1, 1), Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &press);
    };
    tap();
    EXPECT_FALSE(spinUntil([&] { return ended.has_value(); }, 1000)) << "they tapped twice";
    // Comes after both waits above have run out, so it no longer passes for the second half of a
    // double tap.
    tap();
    EXPECT_TRUE(spinUntil([&] { return ended == true; }));

    qputenv("PATH", "/nowhere");
    EXPECT_FALSE(waitFor(page->visit(QUrl("https://pay.example/1"))));
    qputenv("PATH", path);
}
