// What customers owe follows from their entries, whatever two devices do to them at once.
#include "cloud/two_tills.h"
#include "features/customers/customer_draft.h"
#include "features/customers/statement.h"
#include "features/data/customer_money.h"
#include "features/data/money_commands.h"
#include <random>

namespace {

struct RegularsOnTwoTills : TwoTills {
    std::mt19937 random{20260711};
    int below(int end) { return int(random() % unsigned(end)); }

    QList<MoneyTxn> historyOf(BillingTill &till, const QString &id)
    {
        QList<MoneyTxn> all;
        for (std::optional<RestaurantDataRepository::PageEnd> after;;) {
            const QList<MoneyTxn> page = waitFor(till.data->customerTxns(cafeId, id, after));
            all += page;
            if (page.size() < 30)
                return all;
            after = {page.last().at, page.last().id};
        }
    }
    std::optional<Customer> customer(BillingTill &till, const QString &id) { return till.device.run([&](Tx &tx) { return recordWith<Customer>(tx, cafeId, id); }); }

    template <class Command, class... Arguments>
    void attempt(BillingTill &till, Command command, Arguments... arguments)       // what makes no sense is refused, and changes nothing
    {
        try {
            waitFor(till.data->change(cafeId, command, arguments...));
        } catch (const ValidationException &) {
        }
    }
};

}

TEST_F(RegularsOnTwoTills, AThousandStepsLeaveTheSameBalancesAndHistories)
{
    QStringList ids{"asha"};
    QList<Bill> bills;                       // as whoever changes them may still see them
    for (int step = 0; step < 1000; ++step) {
        pass(1 + below(4000));
        BillingTill &till = below(2) ? counter : tablet;
        const QString id = ids[below(int(ids.size()))];
        const auto now = customer(till, id);
        const int what = below(100);
        if (what < 6 || !now) {
            const Customer guest{.id = {}, .name = "Guest " + QString::number(step), .phone = QString::number(9'000'000'000 + below(40))};
            const AddedCustomer added = waitFor(till.data->change(cafeId, addCustomer, guest, below(2) == 0, qint64(below(3) * 5000 - 5000)));
            if (!ids.contains(added.customer.id))
                ids << added.customer.id;
        } else if (what < 26) {
            BillContent content = paid({tea(1 + below(3))}, "credit");
            content.customer = BillCustomer{id, now->name};
            bills << till.save(content);
        } else if (what < 36 && !bills.isEmpty()) {
            const Bill bill = bills[below(int(bills.size()))];
            BillContent content = paid({tea(1 + below(5))}, below(2) ? "credit" : "cash");
            content.customer = bill.customer;
            try {
                if (what < 31)
                    waitFor(till.billing->cancel(till.restaurant, bill, {}, asha, "mistake"));
                else
                    waitFor(till.billing->edit(till.restaurant, till.menu, bill, content, asha));
            } catch (const ValidationException &) {          // this till doesn't know it, or it is cancelled
            }
        } else if (what < 60) {
            const CustomerMoneyMode mode = CustomerMoneyMode(below(3));
            attempt(till, recordCustomerMoney, till.restaurant, id, CustomerMoney{.mode = mode, .paise = 100 * (1 + below(90)), .accountId = "cash", .add = below(2) == 0});
        } else if (what < 68) {
            try {                            // its entries come from the server, as the page shows them
                const QList<MoneyTxn> entries = historyOf(till, id);
                if (!entries.isEmpty())
                    attempt(till, &::reverse, till.restaurant, entries[below(int(entries.size()))]);
            } catch (const AppException &) {
            }
        } else if (what < 84) {
            CustomerDraft draft = CustomerDraft::of(*now);
            (below(2) ? draft.note : draft.address) = QString::number(step);
            attempt(till, editCustomer, id, CustomerDraft::of(*now).customer(), draft.customer());
        } else if (what < 86) {
            attempt(till, deleteCustomer, id);
        } else {
            till.trySync();
        }
    }
    expectSameEverywhere();
    int entries = 0;
    for (const QString &id : ids) {
        const auto known = customer(counter, id);
        ASSERT_TRUE(known) << id.toStdString();
        for (BillingTill *till : {&counter, &tablet}) {
            qint64 balance = 0;
            for (const MoneyTxn &entry : historyOf(*till, id)) {
                balance += creditOf(entry);
                ++entries;
            }
            EXPECT_EQ(balance, known->balance) << id.toStdString();
        }
    }
    EXPECT_GT(entries, 800);
}
