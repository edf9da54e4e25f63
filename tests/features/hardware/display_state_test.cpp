/*
 * Turns the state of the customer display into JSON and back, and builds such a state from the
 * lines of a bill. Texts of the wrong type are replaced or dropped, while amounts of the wrong
 * type are refused.
 */
#include "features/hardware/display_state.h"

TEST(DisplayState, KeepsItsFormOnTheLine)
{
    // A missing second text means that the first comes back unchanged. Fractions are cut off
    // towards zero, so -12.9 becomes -12, and a negative tip is dropped while a negative "ro"
    // stays.
    const std::pair<const char *, const char *> cases[] = {
        {"{}", R"({"k":"idle","name":"","sym":"₹","total":0})"},
        {R"({"k":"paid","name":7,"sym":7})", R"({"k":"idle","name":"","sym":"₹","total":0})"},
        {R"({"k":"cart","name":"Spice","sym":"$","lines":[1,{"n":"Tea"},{"n":"Kaju","q":2,"a":-12.9,"d":"Box"}],"total":12.9,"tip":-500,"ro":-40})",
         R"({"k":"cart","name":"Spice","sym":"$","lines":[{"n":"Tea","q":"","a":0},{"n":"Kaju","q":"2","a":-12,"d":"Box"}],"ro":-40,"total":12})"},
        {R"({"k":"pay","name":"","msg":"Hi","sym":"₹","sub":1,"disc":2,"tax":3,"chg":4,"total":5,"tip":6,"upi":"upi://pay","upiId":"a@b","rcv":0,"change":7,"no":"A-1"})", nullptr},
        {R"({"k":"cart","lines":{"n":"Tea"}})", R"({"k":"cart","name":"","sym":"₹","total":0})"},
    };
    for (const auto &[told, kept] : cases)
        EXPECT_EQ(writeJson(DisplayState::fromJson(parseJsonObject(told)).toJson()), kept ? kept : told);
    for (const char *wrong : {R"({"total":"100"})", R"({"sub":true})", R"({"lines":[{"a":"5"}]})", R"({"rcv":[]})"})
        EXPECT_THROW(DisplayState::fromJson(parseJsonObject(wrong)), JsonProblem) << wrong;
}

TEST(DisplayState, ShowsWhatIsOnTheBill)
{
    // 1.5 × 3333 is 4999.5, which rounds to 5000.
    const QList<BillLine> lines{{.id = "1", .dishId = "k", .name = "Kaju", .qty = 1.5, .price = 3333, .variant = "Box", .unit = "kg"}};
    const DisplayState state = DisplayState::cart(lines, "Spice", "₹", -5, computeTotals(lines, {}));
    EXPECT_EQ(state.lines, QList<DisplayLine>({{"Kaju", "1.5 kg", 5000, "Box"}}));
    EXPECT_EQ(state.total, 5000);
    EXPECT_EQ(state.tip, 0);
}
