/*
 * Carries settings changes between the database and the server. change() queues a checked patch,
 * and flush() sends what is queued in batches, one after another. For each batch post() uploads
 * the logos it names, sends the changes and stores the reply, while send() decides what a failure
 * means. A final refusal removes the change from the queue and is reported by refused(); other
 * failures count an attempt, leave the rows queued and reach the caller of flush(). Changes from
 * other devices come in through applyLan() instead.
 */
#include "features/settings/settings_repository.h"
#include "core/network/paths.h"
#include "features/settings/logos.h"
#include "features/settings/settings_changes.h"
#include "features/settings/settings_patch.h"
#include <algorithm>

namespace {

constexpr size_t mostInOneRequest = 50;

// Restaurants in the order of their oldest change, each with its changes in order.
std::vector<std::vector<OutboxRow>> batchesOf(const std::vector<OutboxRow> &rows)
{
    QStringList restaurants;
    for (const OutboxRow &row : rows)
        if (!restaurants.contains(row.restaurantId))
            restaurants << row.restaurantId;
    std::vector<std::vector<OutboxRow>> batches;
    for (const QString &restaurantId : restaurants)
        for (const OutboxRow &row : rows) {
            if (row.restaurantId != restaurantId)
                continue;
            // A new batch begins at the start, after 50 rows and with each new restaurant, so 120
            // rows of one restaurant become 50, 50 and 20. post() takes the restaurant from the
            // first row and relies on a batch having only one.
            if (batches.empty() || batches.back().size() == mostInOneRequest || batches.back().front().restaurantId != restaurantId)
                batches.emplace_back();
            batches.back().push_back(row);
        }
    return batches;
}

QStringList idsOf(const std::vector<OutboxRow> &rows)
{
    QStringList ids;
    for (const OutboxRow &row : rows)
        ids << row.id;
    return ids;
}

}

SettingsRepository::SettingsRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database)
    : m_api(std::move(api)), m_database(std::move(database))
{
}

std::shared_ptr<SettingsRepository> SettingsRepository::build(Providers &providers)
{
    return std::make_shared<SettingsRepository>(providers.get<ApiClient>(), providers.get<SessionDatabase>());
}

Task<> SettingsRepository::change(QString restaurantId, JsonObject patch, QString id)
{
    // Holds the object until the coroutine ends, since its owner may let go of it while this waits
    // for the database or the network.
    const auto self = shared_from_this();
    // Thrown before anything is stored, so a bad patch does not get into the queue.
    if (const auto problem = settingsPatchProblem(patch))
        throw ValidationException("Settings: " + *problem + '.');
    const auto store = [restaurantId, patch, id](Tx &tx) { storeSettingsChange(tx, restaurantId, patch, id); };
    co_await m_database->transaction(store);
    m_hasNewChanges = true;
    emit saved(restaurantId);
}

Task<QString> SettingsRepository::keepLocalLogo(QByteArray jpeg)
{
    const auto keep = [jpeg](Tx &tx) { return keepLogo(tx, jpeg); };
    co_return co_await m_database->transaction(keep);
}

Task<> SettingsRepository::flush()
{
    const auto self = shared_from_this();
    // Cleared before the rows are read: a change that is stored while this flush is running sets
    // it again and isn't overlooked.
    m_hasNewChanges = false;
    const auto waiting = [](Tx &tx) { return pendingChanges(tx); };
    const std::vector<Batch> batches = batchesOf(co_await m_database->transaction(waiting));
    // A failure that send() rethrows ends the loop, and the later batches stay queued.
    for (const Batch &batch : batches)
        co_await send(batch);
}

// A batch that the server refuses goes again change by change, so that one bad change doesn't take others with it.
Task<> SettingsRepository::send(Batch batch)
{
    const auto self = shared_from_this();
    std::optional<QString> refusal;
    // A coroutine can't co_await inside a catch block, so the outcome is noted there and acted on
    // below.
    std::exception_ptr failure;
    try {
        co_await post(batch);
    } catch (const ApiException &e) {
        if (e.isFinal())
            refusal = e.message;
        else
            failure = std::current_exception();
    } catch (const AppException &) {
        failure = std::current_exception();
    }
    if (failure) {
        // The rows stay in the outbox with one more attempt counted, and the caller learns of the
        // failure.
        const auto count = [ids = idsOf(batch)](Tx &tx) { countAttempt(tx, ids); };
        co_await m_database->transaction(count);
        std::rethrow_exception(failure);
    }
    // A single change that is refused for good would be refused again, so it leaves the queue, and
    // the other devices are told so.
    if (refusal && batch.size() == 1) {
        const auto giveUp = [restaurantId = batch.front().restaurantId, ids = idsOf(batch)](Tx &tx) {
            removeFromOutbox(tx, ids);
            tellPeers(tx, restaurantId, {.taken = {}, .refused = ids});
        };
        co_await m_database->transaction(giveUp);
        emit refused(*refusal);
    } else if (refusal) {
        // This goes one level deep, as a batch of one isn't split again. A refused batch of 50
        // takes up to 51 posts of settings. If one of them fails for another reason, the rest wait
        // for the next flush.
        for (const OutboxRow &row : batch)
            co_await send({row});
    }
}

Task<> SettingsRepository::post(Batch batch)
{
    const auto self = shared_from_this();
    const QString restaurantId = batch.front().restaurantId;
    // Must be asked before the request goes out. A change that is confirmed only while it runs may
    // be missing from the reply, and dropping it then would lose it here.
    const auto confirmedIds = [overlay = m_overlay, restaurantId](Tx &tx) { return overlay.okIds(tx, restaurantId); };
    const QStringList confirmed = co_await m_database->transaction(confirmedIds);   // surely in the reply's settings
    JsonArray changes;
    for (const OutboxRow &row : batch)
        if (const std::optional<JsonObject> data = co_await readyToSend(row)) {
            JsonObject change = {{"id", jsonText(row.id)}};
            change.insert(data->begin(), data->end());
            changes.push_back(std::move(change));
        }
    // Happens when each change held nothing but logos that could not be used. readyToSend() has
    // already taken those out of the queue.
    if (changes.empty())
        co_return;
    const JsonObject reply = co_await m_api->post(restaurantPath(restaurantId, "/settings"), JsonObject{{"changes", std::move(changes)}});
    const auto store = [overlay = m_overlay, restaurantId, confirmed, reply](Tx &tx) {
        return storeSettingsReply(tx, overlay, restaurantId, confirmed, reply);
    };
    const QStringList acks = co_await m_database->transaction(store);
    // Sent even without acks, for the reply's settings have been stored in any case.
    emit saved(restaurantId);
    if (!acks.isEmpty())
        emit acked(restaurantId, acks);
}

// The change with the server's keys in place of local logos; nothing, and gone, when it held only logos that were refused.
Task<std::optional<JsonObject>> SettingsRepository::readyToSend(OutboxRow row)
{
    const auto self = shared_from_this();
    JsonObject data = parseJsonObject(row.data);
    const JsonObject patch = groupAt(data, "patch");
    // Without a local logo the row goes out as it is, with no upload and no write.
    if (std::ranges::none_of(patch, [](const auto &entry) { return isLocalLogo(entry.value()); }))
        co_return data;
    // A logo that gives no media key loses only its own path; the other values of the change are
    // still sent.
    JsonObject sent;
    for (const auto &entry : patch) {
        if (!isLocalLogo(entry.value()))
            sent[entry.key()] = entry.value();
        else if (const std::optional<QString> mediaKey = co_await mediaKeyOf(row.restaurantId, *textOf(entry.value())))
            sent[entry.key()] = jsonText(*mediaKey);
    }
    const bool isEmpty = sent.empty();
    data["patch"] = std::move(sent);
    // The queued patch is replaced before it is sent. Whenever the outbox is replayed on the
    // server's settings from now on, it puts in the media key and not the local one.
    const auto store = [restaurantId = row.restaurantId, id = row.id, isEmpty, text = writeJson(data)](Tx &tx) {
        if (!isEmpty) {
            setOutboxData(tx, id, text);
            return;
        }
        removeFromOutbox(tx, {id});
        tellPeers(tx, restaurantId, {.taken = {}, .refused = {id}});
    };
    co_await m_database->transaction(store);
    co_return isEmpty ? std::nullopt : std::optional(data);
}

// Uploads the logo unless that is done. Nothing when the server won't have it.
Task<std::optional<QString>> SettingsRepository::mediaKeyOf(QString restaurantId, QString localLogo)
{
    const auto self = shared_from_this();
    const auto find = [localLogo](Tx &tx) { return pickedLogo(tx, localLogo); };
    const PickedLogo logo = co_await m_database->transaction(find);
    // A logo that was uploaded before gives its key without a new request. With neither key nor
    // picture the result is nothing, and the caller leaves the path out.
    if (logo.mediaKey || logo.image.isEmpty())
        co_return logo.mediaKey;
    std::optional<QString> mediaKey;
    // Stands when the upload succeeds but the reply has no "key".
    QString problem = UnknownAppException().message;
    try {
        const JsonObject reply = co_await m_api->postBytes(restaurantPath(restaurantId, "/media"), logo.image, logo.contentType);
        mediaKey = textAt(reply, "key");
    } catch (const ApiException &e) {
        // A failure that isn't final passes through post() to send(), which keeps the batch
        // queued. A final one ends here, so that a bad picture doesn't make the whole batch count
        // as refused.
        if (!e.isFinal())
            throw;
        problem = e.message;
    }
    if (!mediaKey) {
        emit refused(problem);
        co_return std::nullopt;
    }
    // Stored before the settings are posted: if that fails, the next try finds the media key and
    // doesn't upload again.
    const auto store = [=](Tx &tx) { logoWasUploaded(tx, restaurantId, localLogo, *mediaKey, logo.image); };
    co_await m_database->transaction(store);
    co_return mediaKey;
}

Task<> SettingsRepository::applyLan(QString restaurantId, std::vector<LanItem> items)
{
    const auto self = shared_from_this();
    const auto merge = [overlay = m_overlay, restaurantId, items](Tx &tx) { return mergeSettingsItems(tx, overlay, restaurantId, items); };
    // Items that bring nothing new cause no signal, so listeners don't reload for them.
    if (co_await m_database->transaction(merge))
        emit saved(restaurantId);
}

#include "moc_settings_repository.cpp"
