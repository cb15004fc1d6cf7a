"""Building blocks for sounds.

basics: curves and levels      filters: filters and echoes      materials: noise, hits, tones
things, toys, band, voices: objects, comic objects, instruments and human voices, built from the above
catalogue: list of all sounds  finishing: writes the files      report: measures them

Common parameters: r is the random generator of the variant, d a length in seconds, t60 the seconds in which a sound
falls by 60 dB.
"""
