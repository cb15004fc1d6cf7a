"""Code that all stadiums share.

palette: colours       brushes: shapes as SVG
signs: flat symbols    fans: ten spectators
bones: Stadium, the base class with a default for every layer
place: Place, the base class of all stadiums in a landscape
"""
