/*
 * Applies one operation to a set of tables held as JSON and compares all of them with what is
 * expected afterwards. Each case goes through written, which fills in the KOTs, then through
 * applyRunOpLocally, which changes the tables in place. The cases cover operations that come late,
 * that reach a joined table instead of its main one, or that carry values of the wrong kind.
 */
#include "features/tables/table_operations.h"
#include <gtest/gtest.h>

namespace {

// Tables before and after an operation at second 100 by Asha. In the orders "K1" stands for a KOT of one line.
struct Case {
    // The first text names the case when it fails; the other three are JSON in the shorthand that
    // written understands.
    const char *what, *before, *operation, *after;
};

// Turns the shorthand of a case into JSON. K1, K2 and K3 are replaced wherever they occur, so no
// id or note in a case may contain them.
Json written(const char *text)
{
    QString json = QString::fromUtf8(text);
    for (const char no : {'1', '2', '3'}) {   // KOT 2 has the line "b2" and is of second 20
        // Every # becomes the KOT's number: K2 gives number 2, second 20 and the line b2 with 2 of
        // D1 at 1500. The seconds 10, 20 and 30 lie before 100, when the operation happens.
        const QString kot = QStringLiteral(R"([#,#0,["U2","Ravi"],[["b#","D1","Tea",2,1500,5,0,#]]])");
        // replace changes the string it is called on, so each number needs a fresh copy of the
        // pattern.
        json.replace(QStringLiteral("K") + no, QString(kot).replace('#', no));
    }
    return parseJson(json.toStdString()).value();
}

// "ro" has to match the order's "o", or the operation changes nothing. "st" with "fr" 0 moves only
// lines that are still at 0: b1 goes to 3, b2 stays at 1 and the unknown zz is passed over. Status
// 0 is kept as no entry at all. "rm" adds up: 1.5 + 0.5 takes all 2 of b1, and its KOT goes with
// its entries in "ks" and "kp". "close" drops the KOTs in "kn" and keeps a printed bill whose "pk"
// names more than those. A merge points T3, joined to T2 before, straight to T1.
const Case cases[] = {
    {"a KOT seats guests", "{}",
     R"({"op":"kot","doc":"T1","no":7,"items":[["x","D1","Tea",1,1500,5,0,7]]})",
     R"({"T1":{"o":100,"by":["U1","Asha"],"k":[[7,100,["U1","Asha"],[["x","D1","Tea",1,1500,5,0,7]]]]}})"},
    {"a takeaway KOT of saved items, sent at a joined table", R"({"T2":{"to":"T1"},"T1":{"o":5,"k":[K1],"hl":[["H1",6,["",""],[]]]}})",
     R"({"op":"kot","doc":"T2","no":7,"items":[],"fl":3,"hid":"H1"})",
     R"({"T2":{"to":"T1"},"T1":{"o":5,"k":[K1,[7,100,["U1","Asha"],[],"",3]]}})"},
    {"items saved for later", R"({"T1":null})", R"({"op":"hold","doc":"T1","hid":"H1","items":[],"nt":"dessert"})",
     R"({"T1":{"o":100,"by":["U1","Asha"],"k":[],"hl":[["H1",100,["U1","Asha"],[],"dessert"]]}})"},
    {"the last saved items taken back free a table without KOTs", R"({"T1":{"o":5,"k":[],"hl":[["H1",6,["",""],[]]]}})",
     R"({"op":"unhold","doc":"T1","hid":"H1"})", R"({"T1":null})"},
    {"a note goes, a customer comes", R"({"T1":{"o":5,"k":[K1],"nt":"hot"}})", R"({"op":"note","doc":"T1","ro":5,"nt":"","cu":["C1","Om"]})",
     R"({"T1":{"o":5,"k":[K1],"cu":["C1","Om"]}})"},
    {"an operation for guests who have left", R"({"T1":{"o":9,"k":[K1]}})", R"({"op":"cancel","doc":"T1","ro":5})", R"({"T1":{"o":9,"k":[K1]}})"},
    {"a move takes joined tables along", R"({"T1":{"o":5,"k":[K1],"jn":["T2"]},"T2":{"to":"T1"},"T4":null})", R"({"op":"move","doc":"T1","ro":5,"to":"T4"})",
     R"({"T1":null,"T2":{"to":"T4"},"T4":{"o":5,"k":[K1],"jn":["T2"]}})"},
    {"no move to a table with guests", R"({"T1":{"o":5,"k":[K1]},"T4":{"to":"T3"}})", R"({"op":"move","doc":"T1","ro":5,"to":"T4"})",
     R"({"T1":{"o":5,"k":[K1]},"T4":{"to":"T3"}})"},
    {"a merge with a table that has one joined itself",
     R"({"T1":{"o":5,"k":[K3],"ks":{"b3":1}},"T2":{"o":6,"k":[K2],"nt":"hot","bl":[["B1"]],"pr":["B2"],"ks":{"b2":3},"jn":["T3"]},"T3":{"to":"T2"}})",
     R"({"op":"merge","doc":"T1","ro":5,"with":["T1","T2","T4"]})",
     R"({"T1":{"o":5,"k":[K2,K3],"ks":{"b3":1,"b2":3},"nt":"hot","jn":["T3","T2","T4"]},"T2":{"to":"T1"},"T3":{"to":"T1"},"T4":{"to":"T1"}})"},
    {"a merge for guests who have left", R"({"T2":{"o":9,"k":[K2]}})", R"({"op":"merge","doc":"T1","ro":5,"with":["T2"]})", R"({"T2":{"o":9,"k":[K2]}})"},
    {"a joined table is free again", R"({"T1":{"o":5,"k":[K1],"jn":["T2"]},"T2":{"to":"T1"}})", R"({"op":"unmerge","doc":"T1","ro":5,"t":"T2"})",
     R"({"T1":{"o":5,"k":[K1]},"T2":null})"},
    {"a table that was freed before keeps its new guests", R"({"T1":{"o":5,"k":[K1]},"T2":{"o":9,"k":[K2]}})", R"({"op":"unmerge","doc":"T1","ro":5,"t":"T2"})",
     R"({"T1":{"o":5,"k":[K1]},"T2":{"o":9,"k":[K2]}})"},
    {"a part bill", R"({"T1":{"o":5,"k":[K1]}})", R"({"op":"part","doc":"T1","ro":5,"bill":["B1","INV-1",[["b1",1]]]})",
     R"({"T1":{"o":5,"k":[K1],"bl":[["B1","INV-1",[["b1",1]]]]}})"},
    {"a printed bill", R"({"T1":{"o":5,"k":[K1]}})", R"({"op":"print","doc":"T1","ro":5,"pr":["B1","INV-1",3000],"kn":[1]})",
     R"({"T1":{"o":5,"k":[K1],"pr":["B1","INV-1",3000,100],"pk":[1]}})"},
    {"a KOT printed again", R"({"T1":{"o":5,"k":[K1],"kp":{"1":50}}})", R"({"op":"kp","doc":"T1","nos":[1]})", R"({"T1":{"o":5,"k":[K1],"kp":{"1":100}}})"},
    {"the kitchen goes on, but not with what changed meanwhile", R"({"T1":{"o":5,"k":[K1,K2],"ks":{"b2":1}}})",
     R"({"op":"st","doc":"T1","ro":5,"ids":["b1","b2","zz"],"s":3,"fr":0})", R"({"T1":{"o":5,"k":[K1,K2],"ks":{"b2":1,"b1":3}}})"},
    {"back to new", R"({"T1":{"o":5,"k":[K1],"ks":{"b1":1}}})", R"({"op":"st","doc":"T1","ro":5,"ids":["b1"],"s":0})", R"({"T1":{"o":5,"k":[K1]}})"},
    {"a line removed with its KOT", R"({"T1":{"o":5,"k":[K1,K2],"ks":{"b1":1,"b2":1},"kp":{"1":11,"2":21}}})",
     R"({"op":"rm","doc":"T1","ro":5,"items":[["b1",1.5],["b1",0.5]]})", R"({"T1":{"o":5,"k":[K2],"ks":{"b2":1},"kp":{"2":21}}})"},
    {"a line made smaller", R"({"T1":{"o":5,"k":[[1,10,null,[["x","D1","Tea",2,1500,5,0,1]],"hot"]]}})", R"({"op":"rm","doc":"T1","ro":5,"items":[["x",1.5]]})",
     R"({"T1":{"o":5,"k":[[1,10,null,[["x","D1","Tea",0.5,1500,5,0,1]],"hot"]]}})"},
    {"the last line removed", R"({"T1":{"o":5,"k":[K1]}})", R"({"op":"rm","doc":"T1","ro":5,"items":[["b1",2]]})", R"({"T1":null})"},
    {"nothing is added by removing less than nothing", R"({"T1":{"o":5,"k":[K1]}})", R"({"op":"rm","doc":"T1","ro":5,"items":[["b1",-5]]})", R"({"T1":{"o":5,"k":[K1]}})"},
    {"nothing is removed after the bill", R"({"T1":{"o":5,"k":[K1],"pr":["B1","1",3000,50]}})", R"({"op":"rm","doc":"T1","ro":5,"items":[["b1",2]]})",
     R"({"T1":{"o":5,"k":[K1],"pr":["B1","1",3000,50]}})"},
    {"a paid bill leaves the KOTs that came after it", R"({"T1":{"o":5,"k":[K1,K2,K3],"pr":["B1"],"pk":[1,2],"bl":[["B0"]],"kp":{"1":11,"3":31},"nt":"hot"}})",
     R"({"op":"close","doc":"T1","ro":5,"kn":[1,2]})", R"({"T1":{"o":5,"k":[K3],"kp":{"3":31},"nt":"hot"}})"},
    {"what others have paid of a later KOT stays paid", R"({"T1":{"o":5,"k":[K1,K2],"bl":[["B1","1",[["b1",1]]],["B2","2",[["b2",1]]]]}})",
     R"({"op":"close","doc":"T1","ro":5,"kn":[1]})", R"({"T1":{"o":5,"k":[K2],"bl":[["B2","2",[["b2",1]]]]}})"},
    {"a bill that another device printed for more stays", R"({"T1":{"o":5,"k":[K1,K2],"pr":["B1"],"pk":[1,2]}})",
     R"({"op":"close","doc":"T1","ro":5,"kn":[1]})", R"({"T1":{"o":5,"k":[K2],"pr":["B1"],"pk":[1,2]}})"},
    {"a paid bill frees its tables, but none that has other guests by now",
     R"({"T1":{"o":5,"k":[K1],"jn":["T2","T3"]},"T2":{"to":"T1"},"T3":{"o":9,"k":[K3]}})",
     R"({"op":"close","doc":"T2","ro":5})", R"({"T1":null,"T2":null,"T3":{"o":9,"k":[K3]}})"},
    {"an operation of a later version", R"({"T1":{"o":5,"k":[K1]}})", R"({"op":"dance","doc":"T1"})", R"({"T1":{"o":5,"k":[K1]}})"},
    {"lists of the wrong kind", R"({"T1":{"o":5,"k":7,"jn":{},"hl":"x"}})", R"({"op":"merge","doc":"T1","with":[[1],"T2"]})",
     R"({"T1":{"o":5,"k":[],"jn":["T2"],"hl":"x"},"T2":{"to":"T1"}})"},
};

}

// An operation sent to a joined table works on the main one: "kot" at T2 adds its KOT to T1, and
// "close" at T2 frees T1 as well. A table that has got other guests meanwhile is left alone, as T3
// is with its "o" of 9.
TEST(TableOperations, ChangeTheRunningOrders)
{
    for (const Case &each : cases) {
        // Read anew for each case, as the operation changes the tables in place and no case may
        // see what another left.
        JsonObject tables = written(each.before).as_object();
        // A 100 in an expected result therefore marks what the operation itself wrote, such as the
        // time of a new KOT or of a printed bill.
        applyRunOpLocally(tables, written(each.operation).as_object(), 100, {"U1", "Asha"});
        // Whole tables are compared, so a field that should have gone fails the case too. A freed
        // table has to be there as null; leaving it out is not the same.
        EXPECT_EQ(Json(tables), written(each.after)) << each.what << ": " << writeJson(tables);
    }
}
