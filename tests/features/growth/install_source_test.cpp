/*
 * Checks how the record of where an installation came from is read from the database and reported
 * to the server. The fixture opens a fresh database file in a temporary folder, and keep() writes
 * raw text under the key that load() reads. Reporting goes through a scripted server, whose
 * request count shows who was reported.
 */
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "features/growth/install_source.h"
#include "support/scripted_server.h"
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

struct InstallSourceTest : ::testing::Test {
    QTemporaryDir dir;
    std::shared_ptr<AppDatabase> database = std::make_shared<AppDatabase>(dir.filePath("tillora.sqlite"));
    std::shared_ptr<InstallSource> source = std::make_shared<InstallSource>(database);

    void keep(const char *record)
    {
        const auto write = [record](Tx &tx) { setValue(tx, "acq", QString(record)); };
        waitFor(database->transaction(write));
    }
};

}

TEST_F(InstallSourceTest, KeepsWhatIsReadable)
{
    EXPECT_EQ(waitFor(source->load()), InstallInfo());
    // The last record has a good referrer, but a number as its plat costs the whole record.
    for (const char *record : {"{", "[]", R"({"plat":5,"referrer":"x"})"}) {
        keep(record);
        EXPECT_EQ(waitFor(source->load()), InstallInfo()) << record;
    }
    // Texts are trimmed, a blank store and a zero clickTs count as absent, and 1700000000.0 is
    // taken as a whole number.
    keep(R"({"plat":"android","referrer":" ref=26abcdefgh ","store":" ","clickTs":0,"installTs":1700000000.0})");
    const InstallInfo info = waitFor(source->load());
    EXPECT_EQ(info, (InstallInfo{.plat = "android", .referrer = "ref=26abcdefgh", .installTs = 1700000000}));
    EXPECT_EQ(info.refCode(), "26ABCDEFGH");
    EXPECT_EQ(InstallInfo::fromJson(info.toJson()), info);
}

TEST_F(InstallSourceTest, IsReportedOnceForEachPerson)
{
    ScriptedServer server;
    const auto tokens = std::make_shared<TokenStore>(std::make_shared<MemorySecureStore>());
    const auto api = std::make_shared<ApiClient>(server.url(), tokens, Clock([] { return 0; }));
    waitFor(tokens->write({"access", "refresh", 3600}));

    server.on("/v1/account/acq", refusal(500, "broken"));
    waitFor(source->sendIfNeeded("asha", api));
    server.on("/v1/account/acq", jsonReply(JsonObject()));
    for (const char *person : {"asha", "asha", "ravi"})
        waitFor(source->sendIfNeeded(person, api));
    // The refused try for asha, her repeat that succeeds, and one for ravi make three. Her third
    // call sends nothing.
    EXPECT_EQ(server.requests().size(), 3u);
    EXPECT_EQ(writeJson(server.requests().back().json()), R"({"referrer":null,"plat":"windows","store":null})");
}
