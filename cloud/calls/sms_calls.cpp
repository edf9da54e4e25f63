// The outside service for codes by SMS, played at its own addresses. It tells even refusals with status 200.
#include "cloud/calls/input.h"
#include "cloud/routes.h"

namespace cloud {

namespace {

Reply replyOf(const SmsService::Answer &answer)
{
    return JsonObject{{"type", answer.isSuccess ? "success" : "error"}, {"message", jsonText(answer.message)}};
}

// Both texts are asked for but not passed on to the service object.
void needCredentials(const Call &call)
{
    needText(call.body, "widgetId");
    needText(call.body, "tokenAuth");
}

Reply send(Call &call)
{
    // Outside the try, so missing credentials are refused as in other calls and not reported as a
    // bad identifier.
    needCredentials(call);
    // A phone number that phoneIn refuses becomes an answer in the service's own form, with type
    // "error".
    try {
        return replyOf(call.services.sms.send(phoneIn(call.body, "identifier")));
    } catch (const ApiException &) {
        return replyOf({false, "identifier is not valid"});
    }
}

// Like verify, it finds the earlier request by "reqId", so the phone number is not sent again.
Reply retry(Call &call)
{
    needCredentials(call);
    return replyOf(call.services.sms.retry(needText(call.body, "reqId")));
}

Reply verify(Call &call)
{
    needCredentials(call);
    return replyOf(call.services.sms.verify(needText(call.body, "reqId"), needText(call.body, "otp")));
}

const Calls calls([](Routes &routes) {
    routes.open("POST", "/sms/send", send);
    routes.open("POST", "/sms/retry", retry);
    routes.open("POST", "/sms/verify", verify);
});

}

}
