/*
 * Checks how printer settings are read from JSON, normalised and written back, and how a device
 * keeps its printer list and its recently used printers. Unusable records are refused one by one,
 * while lesser gaps are filled with defaults.
 */
#include "core/db/key_values.h"
#include "features/printing/printer_store.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

std::string rewritten(const std::string &json)
{
    const auto printer = PrinterConfig::fromJson(*parseJson(json));
    return printer ? writeJson(printer->toJson()) : "refused";
}

}

TEST(PrinterConfig, KeepsItsStoredForm)
{
    const std::string network = R"("k":"net","a":"10.0.0.5:9100",)";
    // Each pair is stored text and its normalised form. Role "st" with a single "st" becomes "kot"
    // with a list. An empty "sts" stays, but "all" is dropped, as a missing list means every
    // station. Without "ac" the width decides: 80 gives 1, 58 gives 0. An unknown role or kind, or
    // a missing address, refuses the record.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"({"id":"P1","n":"Kitchen","r":"st","st":"S1",)" + network + R"("x":1})",
         R"({"id":"P1","n":"Kitchen","r":"kot","sts":["S1"],)" + network + R"("mm":80,"ac":1})"},
        {R"({"id":7,"r":"kot","sts":["S1",2],)" + network + R"("mm":58,"dw":2})", R"({"id":"7","n":"","r":"kot","sts":["S1"],)" + network + R"("mm":58,"ac":0})"},
        {R"({"id":"P","n":"","r":"kot","sts":[],"k":"win","a":"TM T82","mm":80,"ac":0})", R"({"id":"P","n":"","r":"kot","sts":[],"k":"win","a":"TM T82","mm":80,"ac":0})"},
        {R"({"id":"P","r":"kot","sts":"all","k":"bt","a":"AA","mm":80,"mka":1})", R"({"id":"P","n":"","r":"kot","k":"bt","a":"AA","mm":80,"ac":1})"},
        {R"({"id":"P","n":"","r":"bill","k":"pos","a":"sunmi","mm":58,"ac":1,"rq":1,"ai":"T7","dw":5,"dwo":"p","mk":1,"mka":1})",
         R"({"id":"P","n":"","r":"bill","k":"pos","a":"sunmi","mm":58,"ac":1,"rq":1,"ai":"T7","dw":5,"dwo":"p","mk":1,"mka":1})"},
        {R"({"id":"P","r":"bill","k":"usb","a":"3","dw":3,"dwo":"?"})", R"({"id":"P","n":"","r":"bill","k":"usb","a":"3","mm":80,"ac":1})"},
        {R"({"id":"P","r":"fax",)" + network + R"("mm":80})", "refused"},
        {R"({"id":"P","r":"bill","k":"fax","a":"1"})", "refused"},
        {R"({"id":"P","r":"bill","k":"net"})", "refused"},
        {R"("printer")", "refused"},
    };
    for (const auto &[stored, expected] : cases)
        EXPECT_EQ(rewritten(stored), expected) << stored;
}

TEST(PrinterStore, ABadRecordCostsOnlyItself)
{
    OpenTx tx;
    const PrinterConfig kitchen{.id = "P1", .name = "Kitchen", .role = PrinterRole::Kot, .address = "10.0.0.5"};
    storePrinters(tx, "R1", {kitchen});
    EXPECT_EQ(storedPrinters(tx, "R1"), Printers{kitchen});
    EXPECT_EQ(storedPrinters(tx, "R2"), Printers());
    // The first pair is spelled out because the type of the braced ones follows from it. Text that
    // is no list, or does not parse, reads as no printers.
    for (const auto &[text, count] : {std::pair(R"([{"r":"bill","k":"?","a":""},{"r":"bill","k":"net","a":"10.0.0.5"}])", 1), {"{}", 0}, {"[", 0}}) {
        setValue(tx, "printers.R1", text);
        EXPECT_EQ(storedPrinters(tx, "R1").size(), count);
    }
}

TEST(PrinterStore, RemembersTheSixPrintersUsedLast)
{
    OpenTx tx;
    // After 7 the list is 7,6,5,4,3,2, with 1 pushed out. Using 3 again moves it to the front, and
    // a repeat changes nothing. All share one id, so entries are told apart by address.
    for (const char *address : {"1", "2", "3", "4", "5", "6", "7", "3", "3"})
        rememberPrinter(tx, {.id = "P", .name = "", .address = address});
    EXPECT_EQ(recentPrinters(tx), QStringList({"net:3", "net:7", "net:6", "net:5", "net:4", "net:2"}));
}
