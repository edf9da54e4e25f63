#include "features/billing/bill_line.h"
#include <gtest/gtest.h>

namespace {

std::string rewritten(const char *json)
{
    const Json value = parseJson(json).value();
    if (const auto line = BillLine::fromJson(value))
        return writeJson(line->toJson());
    return "none";
}

std::string rewrittenAdjust(const char *json)
{
    const auto adjust = BillAdjust::fromJson(parseJson(json).value());
    return adjust ? writeJson(adjust->toJson()) : "none";
}

}

TEST(BillLine, IsWrittenInItsShortestForm)
{
    for (const auto &[read, written] : std::initializer_list<std::pair<const char *, const char *>>{
             {R"(["L1","D1","Chai",2.0,1500,5.0,3,0])", R"(["L1","D1","Chai",2,1500,5,1,0])"},
             {R"(["L1","D1","Rice",0.25,9000.7,2.5,0,7,{"u":"kg","nt":"  less salt ","v":"Half, Spicy","o":["O1",5,"O2"]}])",
              R"(["L1","D1","Rice",0.25,9000,2.5,0,7,{"o":["O1","O2"],"v":"Half, Spicy","nt":"less salt","u":"kg"}])"},
             {R"(["L1","D1","Chai",1,1500,0,2,0,{"o":[],"v":"","nt":"  "}])", R"(["L1","D1","Chai",1,1500,0,0,0])"},
             {"[null,null,null,null,null,null,null,null,7]", R"(["","","",0,0,0,0,0])"},
             {R"(["L1","D1","Chai",1,1500,0,0])", "none"},
             {R"({"id":1})", "none"},
         })
        EXPECT_EQ(rewritten(read), written) << read;
    for (const char *json : {R"([1,"","",1,1,0,0,0])", R"(["","","","1",1,0,0,0])", R"(["","","",1,1,0,true,0])",
                             R"(["","","",1,1,0,0,0,{"o":"O1"}])"})
        EXPECT_THROW(rewritten(json), JsonProblem) << json;
}

TEST(BillLine, IsTheSameItemWhateverItsNoteAndKot)
{
    const BillLine tea{.id = "L1", .dishId = "D1", .name = "Tea", .price = 1500, .optionIds = {"O1", "O2"}};
    BillLine other = tea;
    other.id = "L2", other.name = "Chai", other.qty = 5, other.note = "hot", other.kotNo = 3, other.taxRate = 5;
    EXPECT_TRUE(tea.sameItemAs(other));
    other.optionIds = {"O2", "O1"};
    EXPECT_FALSE(tea.sameItemAs(other));
}

TEST(BillLine, ListsAreComparedByLineAndDish)
{
    const auto linesOf = [](const char *text) {
        QList<BillLine> lines;
        for (const QString &line : QString::fromUtf8(text).split(u',', Qt::SkipEmptyParts)) {
            const QStringList parts = line.split(u' ');
            lines << BillLine{.id = parts[0], .dishId = parts[1], .name = {}, .qty = parts[2].toDouble()};
        }
        return lines;
    };
    for (const auto &[lines, others, beyond] : std::initializer_list<std::tuple<const char *, const char *, const char *>>{
             {"L1 tea 3,L2 rice 1", "L1 tea 1", "L1 tea 2,L2 rice 1"},
             {"L1 tea 1,L2 rice 1", "L2 rice 1,L1 tea 2,L3 dal 1", ""},
             {"L1 rice 0.3", "L1 rice 0.1", "L1 rice 0.2"},
             {"L1 rice 0.30000000000000004", "L1 rice 0.3", ""},
             {"L1 tea 1", "L1 dal 1", "L1 tea 1"},                       // another till's first line
         })
        EXPECT_EQ(linesBeyond(linesOf(lines), linesOf(others)), linesOf(beyond)) << lines << " beyond " << others;
}

TEST(BillAdjust, IsWrittenInItsShortestForm)
{
    for (const auto &[read, written] : std::initializer_list<std::pair<const char *, const char *>>{
             {R"(["o","p",10.0,"Festival"])", R"(["o","p",10,"Festival"])"},
             {R"(["d","p",12.5,"Regular",5000])", R"(["d","p",12.5,"Regular",5000])"},
             {R"(["z","x",2500.7,"Off",0,null])", R"(["d","f",2500,"Off"])"},
             {R"(["c","f",3000,"Packing",0,"R1"])", R"(["c","f",3000,"Packing",0,"R1"])"},
             {R"(["l","f",null,null])", R"(["l","f",0,""])"},
             {R"(["c","f",3000])", "none"},
         })
        EXPECT_EQ(rewrittenAdjust(read), written) << read;
    EXPECT_THROW(rewrittenAdjust(R"(["c","f","3000","Packing"])"), JsonProblem);
}
