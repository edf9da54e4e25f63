/*
 * Lets a test or a person at a browser play what happens outside the server. Faults are added to
 * and cleared from the shared services, and the last code sent to someone can be read back. A
 * waiting computer is approved either by phone number or with a button on a page, and both ways
 * end in approve. That only notes the person on the waiting sign-in; the computer learns of it
 * when it next polls.
 */
#include "cloud/calls/outside_calls.h"
#include "cloud/store/people.h"

namespace cloud {

namespace {

// The same body names the path and describes the fault. Without times the fault is added for one
// use.
Reply addFault(Call &call)
{
    call.services.faults.add(needText(call.body, "path"), Fault::fromJson(call.body), int(maybeWhole(call.body, "times").value_or(1)));
    return {};
}

Reply clearFaults(Call &call)
{
    call.services.faults.clear();
    return {};
}

// The code is null if there is none for the address in the path.
Reply lastCode(Call &call)
{
    return JsonObject{{"code", jsonOrNull(call.services.codes.lastSent(call.parts[0]))}};
}

// Fails if the code is no longer known, for example because the computer has stopped waiting.
void approve(Call &call, const QString &code, const QString &personId)
{
    if (!call.services.pcSignIns.approve(code, personId))
        throw ApiException(404, "not-found", "No computer shows this code any more.");
}

Reply approveByPhone(Call &call)
{
    const auto person = personWith(call.tx, SignIn::Phone, needText(call.body, "phone"));
    if (!person)
        throw ApiException(404, "not-found", "Nobody signs in with this number.");
    approve(call, needText(call.body, "code"), *person);
    return {};
}

// What people's phones would show: the computers that wait, each with a button for everybody who could scan its code.
Reply phonePage(Call &call)
{
    QString page = "<!doctype html><meta charset=utf-8><meta http-equiv=refresh content=3><title>Tillora phones</title>"
                   "<body style='font:16px sans-serif;margin:2em'><h1>Computers that show a sign-in code</h1>";
    for (const PcSignIns::Waiting &waiting : call.services.pcSignIns.all()) {
        // Already approved, but not yet collected by its computer, so it needs no more buttons.
        if (!waiting.personId.isEmpty())
            continue;
        page += QStringLiteral("<form method=post><h2>%1</h2><input type=hidden name=code value='%2'>").arg(waiting.device.toHtmlEscaped(), waiting.code);
        // The pressed button sends its person's id, and the hidden field beside it sends the
        // computer's code. Somebody without a name is shown by id.
        for (const OwnerUser &person : everybody(call.tx))
            page += QStringLiteral("<button name=person value='%1'>Sign in as %2</button> ").arg(person.id, person.fullName.value_or(person.id).toHtmlEscaped());
        page += "</form>";
    }
    return {page.toUtf8(), "text/html"};
}

Reply scanWithPhone(Call &call)
{
    const QUrlQuery form(QString::fromUtf8(call.request.body));
    approve(call, form.queryItemValue("code"), form.queryItemValue("person"));
    // Shows the page again, now without the computer just approved.
    return phonePage(call);
}

}

void addOutsideCalls(Routes &routes)
{
    routes.open("POST", "/test/faults", addFault);
    routes.open("DELETE", "/test/faults", clearFaults);
    routes.open("GET", "/test/codes/*", lastCode);
    routes.open("POST", "/test/approve", approveByPhone);
    routes.open("GET", "/phone", phonePage);
    routes.open("POST", "/phone", scanWithPhone);
}

}
