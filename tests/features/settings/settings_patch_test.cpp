/*
 * Checks both halves of a settings patch, a flat list of dotted paths with their new values: which
 * patches are refused and with what words, and what an accepted patch makes of a nested settings
 * document. Nothing here needs a database or a server.
 */
#include "features/settings/settings_patch.h"
#include <gtest/gtest.h>
#include <limits>

namespace {

JsonObject keys(int count)
{
    JsonObject patch;
    for (int i = 0; i < count; ++i)
        patch["k" + std::to_string(i)] = i;
    return patch;
}

// No fault and an empty text look the same here, so "" in the tables below means that the patch is
// accepted.
QString problem(const JsonObject &patch) { return settingsPatchProblem(patch).value_or(QString()); }

}

TEST(SettingsPatch, NamesTheFirstFault)
{
    // Entries are checked in the order they are written, and the key before its value: with
    // "B":true in front, the key is named and not the value. A null passes, since it takes a
    // setting out.
    struct { const char *patch, *problem; } cases[] = {
        {R"({})", "patch is empty"},
        {R"({"abcdefghij12.abcdefghij12.abcdefghij12":1,"rp.ph":"","rpx":null})", ""},
        {R"({"rp":null,"rp.ph":"1"})", "\"rp\" and a key inside it are in the same patch"},
        {R"({"rp.ph":"1","rp":null})", "\"rp\" and a key inside it are in the same patch"},
        {R"({"a":true,"B":1})", "bad value for \"a\""},
        {R"({"B":true,"a":true})", "bad key \"B\""},
        {R"({"a":["x",2,-3.5],"b":[]})", ""},
        {R"({"a":[1,[2]]})", "bad value for \"a\""},
        {R"({"a":["x",null]})", "bad value for \"a\""},
        {R"({"a":{}})", "bad value for \"a\""},
    };
    for (const auto &c : cases)
        EXPECT_EQ(problem(parseJsonObject(c.patch)), c.problem) << c.patch;

    for (const char *key : {"", "Rp", "1a", "a_b", "a-b", "a.", ".a", "a..b", "a.b.c.d", "abcdefghij123", " a", "a ", "a\n"})
        EXPECT_EQ(problem({{key, 1}}), QStringLiteral("bad key \"%1\"").arg(key));
}

TEST(SettingsPatch, HasLimits)
{
    EXPECT_EQ(problem(keys(50)), "");
    EXPECT_EQ(problem(keys(51)), "patch has more than 50 keys");

    // ä takes two bytes in UTF-8, so 1000 of them pass only if the limit counts characters.
    const auto text = [](int length) { return jsonText(QString(length, u'ä')); };
    const auto list = [](size_t length) { return JsonArray(length, Json(1)); };
    EXPECT_EQ(problem({{"a", text(1000)}, {"b", list(100)}}), "");
    for (const Json &value : {Json(text(1001)), Json(list(101)), Json(std::numeric_limits<double>::quiet_NaN()), Json(std::numeric_limits<double>::infinity())})
        EXPECT_EQ(problem({{"a", value}}), "bad value for \"a\"");
}

TEST(SettingsPatch, ChangesWhatLiesAtThePaths)
{
    // Taking out a.b.c also takes out a.b and a once they are empty. A plain value in the way of a
    // path gives way to an object, or goes when the patch has null there, and a null for a missing
    // path creates nothing.
    struct { const char *settings, *patch, *after; } cases[] = {
        {R"({"rp":{"ph":"1"},"cur":"INR"})", R"({"rp.ph":null})", R"({"cur":"INR"})"},
        {R"({"a":{"b":{"c":1}},"d":1,"e":2})", R"({"a.b.c":null})", R"({"d":1,"e":2})"},
        {R"({"a":1,"b":2,"c":3})", R"({"a":null,"b":5})", R"({"b":5,"c":3})"},
        {R"({})", R"({"hr.wk":["a","b"]})", R"({"hr":{"wk":["a","b"]}})"},
        {R"({"a":"x"})", R"({"a.b":1})", R"({"a":{"b":1}})"},
        {R"({"a":"x"})", R"({"a.b":null})", R"({})"},
        {R"({"a":{"b":1}})", R"({"a":5})", R"({"a":5})"},
        {R"({"a":1})", R"({"b.c.d":null,"e":null})", R"({"a":1})"},
    };
    for (const auto &c : cases) {
        const JsonObject settings = parseJsonObject(c.settings);
        EXPECT_EQ(writeJson(applySettingsPatch(settings, parseJsonObject(c.patch))), c.after) << c.settings << ' ' << c.patch;
        EXPECT_EQ(writeJson(settings), c.settings);
    }
}
