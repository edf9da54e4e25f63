#pragma once
// A till with the demo restaurant: its cloud account runs in the same process, and the owner is signed in.
#include "app/till.h"
#include "cloud/demo/demo.h"
#include "cloud/server.h"
#include "features/hardware/display_link.h"
#include "support/screens/played_cameras.h"
#include "support/screens/played_desktop.h"
#include "support/screens/played_payments.h"
#include <QTemporaryDir>

class SecureStore;

class DemoTill {
    struct Account {
        std::atomic<qint64> later = 0, stopped = 0;
        cloud::Server cloud{{.clock = Clock([this] { return (stopped ? stopped.load() : QDateTime::currentMSecsSinceEpoch()) + later; })}};
    };
    std::shared_ptr<Account> m_account;

public:
    static constexpr qint64 computerStarted = 1'700'000'000'000;     // for all programs on it

    DemoTill();
    explicit DemoTill(const DemoTill *first);   // a second device beside it, with the same account
    ~DemoTill();

    void goAbroad();      // before it opens: signing in and a new restaurant begin with where the device is
    void liveMonth();   // before it: the restaurant then has bills, bookings and guests
    void keepMonth(const QString &file);                   // for other tills whose clocks stand at the same moment
    void takeMonth(const QString &file);
    void openOutlets();   // likewise: the owner then has two more restaurants, with stock under way between them
    void signIn() { signIn(demo.ownerId); }
    void enter(const QString &personId);   // signs in, and leaves the rest to the program
    void signIn(const QString &personId);
    void close() { m_till.reset(); }
    void restart();   // the same device, as after closing the program
    QString databaseFile() const { return m_folder.filePath("tillora.sqlite"); }
    Till &till() { return *m_till; }

    std::atomic<qint64> &later;   // milliseconds by which a test sets all clocks ahead
    std::atomic<qint64> started = computerStarted;   // this one's computer; a test may start it anew
    std::atomic<qint64> wrong = 0;  // by which this one's is set ahead of the others
    void stopClock(const QDateTime &moment) { m_account->stopped = moment.toMSecsSinceEpoch(); }
    cloud::Server &cloud;
    cloud::Demo demo;
    const std::shared_ptr<PlayedCameras> cameras = std::make_shared<PlayedCameras>();
    const std::shared_ptr<PlayedDesktop> desktop = std::make_shared<PlayedDesktop>();
    const std::shared_ptr<PlayedPayments> payments = std::make_shared<PlayedPayments>();
    const std::shared_ptr<DisplayProgram> guestsDisplay = std::make_shared<DisplayProgram>(DisplayProgram{.file = "/bin/true"});   // nobody looks at it

private:
    QTemporaryDir m_folder;
    std::shared_ptr<SecureStore> m_keyring;   // outlasts the program, as a real one does
    std::optional<Till> m_till;
};
