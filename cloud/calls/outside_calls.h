#pragma once
// The world around the account, for tests and for whoever tries the program: a network that fails, people's phones.
#include "cloud/routes.h"

namespace cloud {

void addOutsideCalls(Routes &routes);

}
