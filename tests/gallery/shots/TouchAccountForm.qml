// A new UPI account.
import ".."

TouchShot { screen: "AccountFormPage"; properties: ({restaurantId, kind: 3}) }
