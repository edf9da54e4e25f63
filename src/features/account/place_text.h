#pragma once
#include "features/account/account.h"

// Where a restaurant is: "Karnataka, India", or the country alone.
QString placeText(const Restaurant &restaurant);
