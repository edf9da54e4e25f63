#pragma once

class HomeController;
class Providers;

// Leads from a push message to what it is about, and tells of deliveries that come while somebody looks at the program.
void followPushes(HomeController *home, Providers &providers);
