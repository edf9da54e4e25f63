// After a month: the bill of a table, beside its KOTs where there is room.
import ".."

TouchShot { place: "tables"; steps: ["click Table T7", "click Bill"] }
