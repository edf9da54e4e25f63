// The program's own releases. There are none until somebody puts them there.
#include "cloud/routes.h"

namespace cloud {

static Reply download(Call &call)
{
    const auto file = call.services.downloads.find(call.parts[0]);
    if (file == call.services.downloads.end())
        throw ApiException(404, "not-found", "There is no such file.");
    return {file->second, "application/octet-stream"};
}

static const Calls calls([](Routes &routes) { routes.open("GET", "/downloads/windows/*", download); });

}
