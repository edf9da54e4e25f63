#!/usr/bin/python3
# Makes "Tillora Title" from "Tillora Text": the letters of large titles and totals, with figures as wide as they are. In
# columns figures need equal widths, and Qt can't choose between the two in one font. Needs the package python3-fonttools.
from pathlib import Path
from fontTools import subset
from fontTools.ttLib import TTFont

folder = Path(__file__).parent.parent / "assets/fonts"
font = TTFont(folder / "TilloraText-SemiBold.otf")

natural = next(record.Feature for record in font["GSUB"].table.FeatureList.FeatureRecord if record.FeatureTag == "pnum")
for number in natural.LookupListIndex:
    for part in font["GSUB"].table.LookupList.Lookup[number].SubTable:
        for table in font["cmap"].tables:
            table.cmap = {letter: part.mapping.get(glyph, glyph) for letter, glyph in table.cmap.items()}

for entry in font["name"].names:
    entry.string = str(entry).replace("Tillora Text", "Tillora Title").replace("TilloraText", "TilloraTitle")

options = subset.Options(layout_features=["kern"], name_IDs=["*"], notdef_outline=True, hinting=False)
letters = subset.Subsetter(options)
letters.populate(unicodes=[*range(0x20, 0x250), *range(0x1E00, 0x1F00), *range(0x2000, 0x20D0), 0x2212])   # Latin, punctuation, currencies, minus
letters.subset(font)
font["CFF "].cff.fontNames = ["TilloraTitle-SemiBold"]
font.save(folder / "TilloraTitle-SemiBold.otf")
