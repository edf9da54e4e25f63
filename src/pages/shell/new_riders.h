#pragma once

class Providers;
class QObject;
struct Restaurant;

// Whoever begins to deliver gets an account for the cash at the doors: the owner's devices make it as soon as they hear of them,
// for as long as `shell` is there.
void seeToNewRiders(QObject *shell, Providers &providers, const Restaurant &restaurant);
