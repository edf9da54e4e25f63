// A till that updates itself from its account's server.
#include "cloud/server.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/network/http_client.h"
#include "features/updates/windows_update_controller.h"
#include "support/device.h"
#include <QCryptographicHash>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

// Replaces only the last step, which would start a real installer. All else in WindowsUpdater runs
// as it is, against the test server.
struct PlayedUpdater : WindowsUpdater {
    using WindowsUpdater::WindowsUpdater;
    void install(const QString &path) override { installed << path; }
    QStringList installed;
};

// The server offers whatever lies in its downloads under a file's name: latest.json for the
// release, policy.json for the lowest build allowed, and the installer. Tests fill these with
// release and require, then drive the controller and read its state. The folder has to be declared
// before path, which is built from it.
struct Updates : testing::Test {
    const QTemporaryDir folder;              // the downloads of tests that run beside each other stay apart
    const QString file = "Tillora-Setup-1.4.0-43.exe", path = folder.filePath(file);
    const QByteArray installer = QByteArray(300'000, 'x');
    cloud::Server server;
    std::optional<Device> till;
    std::shared_ptr<PlayedUpdater> updater;
    std::shared_ptr<WindowsUpdateController> update;

    void SetUp() override
    {
        // On Unix, Qt takes its temporary folder from TMPDIR, so path can name the downloaded file
        // before it exists.
        qputenv("TMPDIR", folder.path().toUtf8());
        start(server.url());
    }
    // Can be called again to play a restart: a new Device replaces the old one, and with the same
    // database file it finds what was stored before.
    void start(const QUrl &address, const QString &databaseFile = {})
    {
        till.emplace(address, databaseFile);
        updater = std::make_shared<PlayedUpdater>(address, till->get<HttpClient>());
        // Has to come before the controller is fetched, or that would be built with the real
        // updater.
        till->providers.use<WindowsUpdater>(updater);
        update = till->get<WindowsUpdateController>();
    }
    // Without arguments this is a valid release, one build above the running one. Members in
    // changed replace those of the same name, so {"build", ownBuild} makes it a release that is
    // not newer. The installer stays under its usual name even when the JSON names another.
    void release(JsonObject changed = {})
    {
        JsonObject json{{"version", "1.4.0"}, {"build", ownBuild + 1}, {"file", jsonText(file)}, {"sha256", QCryptographicHash::hash(installer, QCryptographicHash::Sha256).toHex().toStdString()}};
        for (const auto &member : changed)
            json[member.key()] = member.value();
        server.services.downloads["latest.json"] = QByteArray::fromStdString(writeJson(json));
        server.services.downloads[file] = installer;
    }
    // A file of its own, so a build can be required without any release being on offer.
    void require(qint64 build) { server.services.downloads["policy.json"] = QStringLiteral("{\"minBuild\": %1}").arg(build).toUtf8(); }
    const WindowsUpdateState &state() const { return update->state(); }
};

}

TEST_F(Updates, OnlyANewerReleaseThatNamesItsInstallerIsOffered)
{
    // Only the untouched release passes. The others are the same build, a name that leaves the
    // folder, a name with a line break at its end, which a pattern closed by $ can let through, a
    // hash that is too short, and a version that is a number instead of text.
    const std::pair<JsonObject, bool> cases[] = {
        {{}, true}, {{{"build", ownBuild}}, false}, {{{"file", "../Tillora-Setup-1-43.exe"}}, false}, {{{"file", "Tillora-Setup-1.4.0-43.exe\n"}}, false}, {{{"sha256", "ABC"}}, false}, {{{"version", 1}}, false}};
    for (const auto &[changed, isOffered] : cases) {
        release(changed);
        EXPECT_EQ(waitFor(updater->check()).has_value(), isOffered) << writeJson(changed);
    }
    // A server without any release gives an empty answer, not an exception.
    server.services.downloads.clear();
    EXPECT_FALSE(waitFor(updater->check()));
}

TEST_F(Updates, TheInstallerTakesOverOnceTheProgramEnds)
{
    release();
    waitFor(update->check());
    ASSERT_TRUE(state().release);
    std::vector<double> seen;
    // Connected before the install starts, so that no step of the progress is missed.
    QObject::connect(update.get(), &WindowsUpdateController::changed, [&] { if (state().progress) seen.push_back(*state().progress); });
    waitFor(update->install());
    EXPECT_EQ(state().problem, "");
    // The download only asks the program to quit. The installer itself starts in takeOver, which
    // is why nothing is installed yet further down.
    ASSERT_TRUE(state().quit);
    EXPECT_TRUE(std::ranges::is_sorted(seen));
    EXPECT_EQ(seen.back(), 1);
    EXPECT_TRUE(updater->installed.isEmpty()) << "it still runs";
    QFile saved(path);
    ASSERT_TRUE(saved.open(QFile::ReadOnly));
    EXPECT_EQ(saved.readAll(), installer);
    update->takeOver();
    EXPECT_EQ(updater->installed, QStringList(path));
}

TEST_F(Updates, WhatIsNotWhatWasReleasedNeverRuns)
{
    // 64 hex digits are a well-formed SHA-256, so the release is still offered, and only the
    // comparison after the download fails.
    release({{"sha256", std::string(64, 'a')}});
    waitFor(update->check());
    waitFor(update->install());
    EXPECT_EQ(state().problem, "The update did not download correctly. Try again.");
    EXPECT_FALSE(state().isBusy());
    EXPECT_FALSE(QFile::exists(path));

    // The controller still holds the release from the check above, so it can try again without a
    // new one. This time the file is gone, which gives another message.
    server.services.downloads.erase(file);
    waitFor(update->install());
    EXPECT_EQ(state().problem, "The update could not be downloaded. Try again later.");
    EXPECT_FALSE(QFile::exists(path));
    // After failed downloads there is nothing to hand over, so even a direct call installs
    // nothing.
    update->takeOver();
    EXPECT_TRUE(updater->installed.isEmpty());
    update->later();
    EXPECT_EQ(state(), WindowsUpdateState());
}

TEST_F(Updates, UnsentChangesWaitForANetworkFirstUnlessItIsRequired)
{
    release();
    // The waiting change belongs to a restaurant in the till's list, and that is what holds the
    // update back. The missing file shows that it stops before downloading.
    till->run([](Tx &tx) {
        replaceRestaurants(tx, {{.id = "r", .name = "Cafe", .country = "IN", .role = "owner", .settings = "{}"}});
        addToOutbox(tx, {.id = "1", .restaurantId = "r", .kind = "money", .docId = {}, .op = {}, .data = "{}"});
    });
    waitFor(update->check());
    waitFor(update->install());
    EXPECT_EQ(state().problem, "Some changes are not sent yet. Update once you are back online.");
    EXPECT_FALSE(QFile::exists(path));
    // The same change still waits, but a required build goes ahead of it. The second check is
    // needed to learn of the policy.
    require(ownBuild + 1);
    waitFor(update->check());
    waitFor(update->install());
    EXPECT_TRUE(state().quit);
}

TEST_F(Updates, SalesThatWaitForAColleagueKeepNobodyFromIt)
{
    release();
    // Nothing puts the restaurant "left" into the till's list, so its waiting order does not hold
    // the update back, unlike the change in the test above.
    till->run([](Tx &tx) { addToOutbox(tx, {.id = "1", .restaurantId = "left", .kind = "order", .docId = {}, .op = {}, .data = "{}"}); });
    waitFor(update->check());
    waitFor(update->install());
    EXPECT_TRUE(state().quit);
}

TEST_F(Updates, WhatIsRequiredHoldsWithoutANetwork)
{
    // The lowest allowed build is itself allowed: a till on build 42 may go on with a minimum of
    // 42, but not with 43.
    require(ownBuild);
    waitFor(update->check());
    EXPECT_FALSE(state().required);
    require(ownBuild + 1);
    waitFor(update->check());
    EXPECT_TRUE(state().required);
    update->later();
    EXPECT_TRUE(state().required) << "nobody gets past it";

    QTemporaryDir folder;
    const QString database = folder.filePath("till.sqlite");
    // Both rounds start on the same database. The first finds no minimum and requires nothing; it
    // then stores one, which the second reads back without reaching the server.
    for (const bool isKnown : {false, true}) {
        start(QUrl("http://127.0.0.1:9"), database);
        waitFor(update->restore());
        EXPECT_EQ(state().required, isKnown);
        till->run([](Tx &tx) { setValue(tx, "update.windowsMinBuild", QString::number(ownBuild + 1)); });
    }
    // A check that reaches nobody must not lift the requirement that was restored.
    waitFor(update->check());
    EXPECT_TRUE(state().required);
    waitFor(update->install());
    EXPECT_EQ(state().problem, "The update could not be reached. Check the internet and try again.");
}

TEST(InstallerLaunch, NoFolderNameEndsTheScript)
{
    // PowerShell takes the curly quotes for single quotes as well, so each kind has to be doubled
    // to stay part of the path. Otherwise the rest of the folder's name would be read as script.
    const QStringList arguments = installerLaunch("C:\\O'Brien\\d’Or‘‚‛\\Setup.exe", 77);
    EXPECT_EQ(arguments.mid(0, 9), QStringList({"/c", "start", "", "/min", "powershell", "-NoProfile", "-WindowStyle", "Hidden", "-EncodedCommand"}));
    // EncodedCommand expects Base64 over UTF-16, so the bytes make half as many characters.
    const QByteArray utf16 = QByteArray::fromBase64(arguments.last().toLatin1());
    const QString script = QString::fromUtf16(reinterpret_cast<const char16_t *>(utf16.constData()), utf16.size() / 2);
    // The script waits for the program with id 77 for at most 120 seconds, and an id that is
    // already gone does not stop it.
    EXPECT_TRUE(script.startsWith("Wait-Process -Id 77 -Timeout 120 -ErrorAction SilentlyContinue; Start-Sleep -Seconds 1; "));
    EXPECT_TRUE(script.endsWith("Start-Process -FilePath 'C:\\O''Brien\\d’’Or‘‘‚‚‛‛\\Setup.exe' -ArgumentList '/VERYSILENT','/SUPPRESSMSGBOXES','/NORESTART','/LOG'"));
}
