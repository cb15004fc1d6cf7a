"""What sounds are made with; knows no sound by name.

basics (time and level), filters, materials (noise, blows, tones); made of these: things, band and voices. The catalogue
lists what the families make of them; finishing writes the files, report judges them.

Everywhere: r is the variant's own dice, d a length in seconds, t60 the seconds in which a sound falls by 60 dB.
"""
