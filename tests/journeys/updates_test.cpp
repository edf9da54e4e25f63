// A program that updates itself ends for its installer, and not before what is typed is safe.
#include "core/errors/errors.h"
#include "core/network/http_client.h"
#include "features/desktop/desktop_shell.h"
#include "features/updates/store_update.h"
#include "features/updates/windows_update_controller.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QCryptographicHash>
#include <QDir>
#include <gtest/gtest.h>

namespace {

// Keeps the inherited updater except for the last step: the installer's path is noted and nothing
// is started.
struct PlayedUpdater : WindowsUpdater {
    using WindowsUpdater::WindowsUpdater;
    void install(const QString &path) override
    {
        // The flag is read and cleared in one step, so one failure is played and the next attempt
        // succeeds. The throw comes before the path is noted, which leaves it empty.
        if (std::exchange(fails, false))
            throw StorageException("The installer could not be started.");
        installed = path;
    }
    QString installed;
    bool fails = false;
};

struct PlayedStore : UpdateBackend {
    Task<> openStore() override
    {
        isOpen = true;
        // Makes this a coroutine, which the Task return type needs although nothing is awaited.
        co_return;
    }
    bool isOpen = false;
};

struct Updates : testing::Test {
    const QByteArray installer = "MZ";
    const QString file = "Tillora-Setup-1.4.0-43.exe";
    DemoTill demo;
    std::shared_ptr<PlayedUpdater> updater;
    // Empty until a test has opened its till, since the desktop and the phone are opened
    // differently.
    std::optional<Person> owner;
    bool ended = false;

    // The download lands in the shared temp folder and would otherwise outlive the test.
    ~Updates() override { QFile::remove(QDir::tempPath() + '/' + file); }
    void open(const char *policy)
    {
        demo.signIn();
        // Hashed from the same bytes that are served below, so changing the installer's content
        // cannot make the two disagree.
        const auto sha256 = QCryptographicHash::hash(installer, QCryptographicHash::Sha256).toHex();
        demo.cloud.services.downloads = {{file, installer}, {"policy.json", policy},
                                         {"latest.json", R"({"version": "1.4", "build": 999999, "file": ")" + file.toUtf8() + R"(", "sha256": ")" + sha256 + "\"}"}};
        Providers &services = demo.till().providers;
        // The played updater and the self-update setting are put in place before the till opens,
        // so that nothing started by the opening finds the real ones.
        updater = std::make_shared<PlayedUpdater>(demo.cloud.url(), services.get<HttpClient>());
        services.use<WindowsUpdater>(updater);
        services.use(std::make_shared<SelfUpdate>(SelfUpdate{.on = true}));
        demo.till().open();
        demo.till().window().resize(1440, 900);
        owner.emplace(demo.till(), "updates");
        QObject::connect(services.get<DesktopShell>().get(), &DesktopShell::ended, [this] { ended = true; });
        owner->sees("Spice Route");
    }
    // Waits for the check to finish, so a test can look at its result on the next line.
    void check() { waitFor(demo.till().providers.get<WindowsUpdateController>()->check()); }
    void endsForTheInstaller()
    {
        // The path is compared only after the program has ended, when the installer must already
        // have been handed over.
        owner->until([this] { return ended; }, "the program has ended");
        EXPECT_EQ(updater->installed, QDir::tempPath() + '/' + file);
    }
};

}

TEST_F(Updates, AnUpdateWaitsForWhatIsTyped)
{
    open("{}");
    check();
    owner->sees("Tillora 1.4 is ready");
    owner->click("Later");
    owner->seesNo("Tillora 1.4 is ready");
    owner->click("Menu");
    owner->click("New dish");
    owner->fill("Dish name", "Half typed");
    // "Later" put the first offer away, so a second check brings it back, now with a half-typed
    // form behind it.
    check();
    owner->click("Update now");
    owner->sees("Close without saving?");
    // While the question is open, the installer must not have been started.
    EXPECT_EQ(updater->installed, "");
    owner->click("Keep editing");
    owner->sees("Later");                    // it is offered again
    owner->click("Update now");
    owner->sees("Close without saving?");
    owner->press("Tab");
    owner->press("Return");
    endsForTheInstaller();
}

TEST_F(Updates, AProgramThatIsTooOldOnlyUpdates)
{
    // The smallest build allowed equals the newest one on offer, 999999, so the update is required
    // and has no "Later".
    open(R"({"minBuild": 999999})");
    owner->click("Menu");
    owner->click("New dish");
    owner->fill("Dish name", "Half typed");
    check();
    owner->sees("Update Tillora");
    owner->seesNo("Later");
    // Escape may not dismiss a required update; the click on "Update now" below depends on it
    // still being there.
    owner->press("Escape");
    updater->fails = true;
    owner->click("Update now");
    owner->sees("The update could not be downloaded. Try again later.");
    EXPECT_FALSE(ended);
    // The failure was used up by the first click, so this one goes through. No question about the
    // half-typed dish is answered here, unlike in the test above.
    owner->click("Update now");
    endsForTheInstaller();
}

TEST_F(Updates, APhonesProgramIsUpdatedByItsStore)
{
    demo.signIn();
    Providers &services = demo.till().providers;
    const auto store = std::make_shared<PlayedStore>();
    services.use<UpdateBackend>(store);
    demo.till().openTouch({390, 844});
    owner.emplace(demo.till(), "updates");
    owner->sees("More");
    // Set directly on the controller, so this test needs no policy file and no check.
    services.get<UpdateController>()->setRequired(true);
    owner->sees("This version of Tillora is no longer supported. Update to the latest version to keep billing. Your bills and menu stay on this phone.");
    owner->press("Back");
    owner->tap("Update now");
    owner->until([&] { return store->isOpen; }, "the store is open");
    // Opening the store does not lift the requirement: the notice stays, and Back did not remove
    // it either.
    owner->sees("Update Tillora");
}
