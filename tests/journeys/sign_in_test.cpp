// How people get into the program, from the splash to the first page that is theirs.
#include "features/session/session_controller.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

const QString emptyBoxes = "Code, 0 of 6 digits entered";

struct SignInPages : testing::Test {
    DemoTill demo;
    Person person{demo.till(), "sign-in"};

    SignInPages() { demo.till().open(); }
    QString codeFor(const QString &to) { return demo.cloud.services.codes.lastSent(to).value_or(QString()); }
    void typeCode(const QString &code)
    {
        person.until([&] { return person.find(emptyBoxes) && person.find(emptyBoxes)->hasActiveFocus(); }, "the boxes wait for a code");
        person.type(code);
    }
    template <class State>
    void isNow(const char *what)
    {
        const auto session = demo.till().providers.get<SessionController>();
        person.until([&] { return session->state() && std::holds_alternative<State>(*session->state()); }, what);
    }
};

}

TEST_F(SignInPages, ANewOwnerComesInByPhone)
{
    person.click("Have an Indian mobile number?");
    person.type("+91 90000-12345");
    person.press("Return");
    person.sees("+91 90000 12345");
    typeCode(codeFor("919000012345"));
    isNow<NeedsOnboarding>("the new owner sets up their restaurant");
}
