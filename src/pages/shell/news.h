#pragma once

class Providers;
class QObject;

// What happens in the background of the restaurant shows on whatever page the person is.
void showNews(QObject *shell, Providers &providers);
