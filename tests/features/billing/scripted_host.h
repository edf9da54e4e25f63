/*
 * Stands in for the screen, so a test can run a bill flow without one. The host answers prompts
 * from public fields that the test sets beforehand, and logs messages and questions in one list,
 * which told() empties so that the next check sees only what is new. Answers come at once, unless
 * takesLong is set: then the coroutine waits, and the open Question is parked in dialog for the
 * test. Printing goes to a separate witness with its own lists, reached through printer.
 */
#pragma once
// Plays the screen of an open bill: writes down what it is told, and answers as the test says.
#include "core/async/question.h"
#include "features/printing/printer_config.h"
#include "features/selling/bill_flow.h"

// Nobody does anything about a printer that fails.
class PrintWitness : public PrintHost {
public:
    QStringList problems, told;
    bool takesLong = false;                  // the person doesn't answer
    std::unique_ptr<Question> dialog;

    void tell(const QString &message) override { told << message; }
    bool tellProblem(const QString &problem) override
    {
        problems << problem;
        return true;
    }
    bool isShown() const override { return true; }
    // Gives no answer in either case: takesLong only puts it off until the question in dialog is
    // settled. The title is noted before the wait, so a test can read it while the question is
    // still open.
    Task<std::optional<PrintQuestion::Answer>> ask(PrintQuestion question) override
    {
        problems << question.title;
        if (takesLong)
            co_await ::ask([this](std::unique_ptr<Question> open) { dialog = std::move(open); });
        co_return std::nullopt;
    }
    Task<bool> addPrinter(PrinterRole) override { co_return false; }
    Task<> showPrinters() override { co_return; }
};

class ScriptedHost : public BillFlowHost {
public:
    // One witness for the host's whole life: printing() hands out this same object, so what it
    // noted can be read after the flow is over.
    const std::shared_ptr<PrintWitness> printer = std::make_shared<PrintWitness>();
    QStringList said;                        // toasts and questions
    int bills = 0;                           // finished ones
    std::function<void()> undo;

    bool agrees = true;                      // to every question
    std::optional<HoldOrDiscard> leaving;
    std::optional<QString> tableId;
    std::optional<CustomerChoice> customer;
    LineChoice choice;                       // of a dish's options and price
    std::optional<QuickDish> dish;
    // Pays the full total in cash unless a test replaces it. An empty result stands for a payment
    // that wasn't made.
    std::function<std::optional<PaymentResult>(const PaymentRequest &)> pays = [](const PaymentRequest &request) {
        return paymentResultOf("cash", {}, {}, request.total);
    };
    std::optional<PaymentRequest> asked;     // by the last payment
    bool takesLong = false;                  // the payment dialog stays open until the test answers
    std::unique_ptr<Question> dialog;

    // What was said since the last call.
    std::string told() { return std::exchange(said, {}).join('\n').toStdString(); }

    void toast(BillToast kind, QString text) override { said << (kind == BillToast::Error ? "! " + text : text); }
    void undoToast(QString text, std::function<void()> undone) override
    {
        said << text;
        // Kept, not run: the test calls it to undo. A later toast replaces it.
        undo = std::move(undone);
    }
    void done(bool) override { ++bills; }
    std::shared_ptr<PrintHost> printing() override { return printer; }
    Task<bool> ask(BillQuestion question) override
    {
        said << question.title;
        co_return agrees;
    }
    Task<std::optional<HoldOrDiscard>> holdOrDiscard() override { co_return leaving; }
    Task<std::optional<QString>> pickTable() override { co_return tableId; }
    Task<std::optional<BillLine>> dishPrompter(Dish dish, Restaurant restaurant, std::optional<double> weighed) override
    {
        // Overwrites any quantity the test put into choice: the weight if there is one, otherwise
        // 1.
        choice.qty = weighed.value_or(1);
        co_return dish.unit && !weighed ? std::nullopt : std::optional(lineForDish(dish, restaurant, choice));    // nobody is at the scale
    }
    Task<std::optional<QuickDish>> quickDishSheet(QuickDishRequest) override { co_return dish; }
    Task<std::optional<CustomerChoice>> customerPicker(CustomerRequest request) override
    {
        said << request.title;
        co_return customer;
    }
    Task<std::optional<PaymentResult>> paySheet(PaymentRequest request) override
    {
        // Noted before the wait, so the request can be checked while the dialog is open.
        asked = request;
        if (takesLong)
            co_await ::ask([this](std::unique_ptr<Question> question) { dialog = std::move(question); });
        // Called only after the wait, so a test may still change pays while the dialog is open.
        co_return pays(request);
    }
    Task<bool> requireKotPin() override
    {
        said << "PIN";
        co_return agrees;
    }
    Task<std::optional<QString>> askKotApproval() override
    {
        said << "approval";
        co_return agrees ? std::optional(QStringLiteral("manager's")) : std::nullopt;
    }
    Task<> showPrepaidSheet(Bill bill) override
    {
        said << "prepaid " + bill.number;
        co_return;
    }
};
