#include "pages/shell/news.h"
#include "features/home/home_runtime.h"
#include "features/home/restaurant_news.h"
#include "pages/dialogs/dialogs.h"

void showNews(QObject *shell, Providers &providers)
{
    const auto fail = [shell](const QString &message) { showToast(shell, message, ToastKind::Error); };
    QObject::connect(providers.get<HomeRuntime>().get(), &HomeRuntime::wentWrong, shell, fail);
    const auto tell = [shell](RestaurantNews::Tone tone, const QString &message) {
        static constexpr ToastKind kinds[] = {ToastKind::Info, ToastKind::Success, ToastKind::Error};
        showToast(shell, message, kinds[tone]);
    };
    QObject::connect(providers.get<RestaurantNews>().get(), &RestaurantNews::told, shell, tell);
}
