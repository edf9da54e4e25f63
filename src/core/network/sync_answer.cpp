/*
 * Awaits a request and turns its outcome into a reply, a refusal or an error that is thrown on
 * once each sent row has one more attempt.
 */
#include "core/network/sync_answer.h"
#include "core/db/session_database.h"
#include "core/errors/errors.h"

Task<SyncAnswer> answerTo(Task<JsonObject> request, bool hasChanges, std::vector<OutboxRow> sent, std::shared_ptr<SessionDatabase> database)
{
    // C++ allows no co_await in a catch block, so the error waits here.
    std::exception_ptr failure;
    try {
        co_return SyncAnswer{.reply = std::make_shared<JsonObject>(co_await request)};
    } catch (const ApiException &e) {
        if (hasChanges && (e.status == 400 || e.status == 422))
            co_return SyncAnswer{.refusal = e.message};
        failure = std::current_exception();
    } catch (const AppException &) {
        failure = std::current_exception();
    }
    const auto countAttempts = [sent](Tx &tx) {
        for (const OutboxRow &row : sent)
            countAttempt(tx, {row.id});
    };
    co_await database->transaction(countAttempts);
    std::rethrow_exception(failure);
}
