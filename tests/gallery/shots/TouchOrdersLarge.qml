// After a month: which table owes what, in large text.
import ".."

TouchShot { textScale: 1.3; low: true; place: "orders" }
