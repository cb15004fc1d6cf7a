"""What all places are drawn with; knows none of them.

palette (colours) and brushes (shapes), signs and fans drawn with them, bones (Stadium: every layer that any place
may leave as it is), and place (Place: what the nine pictured places have beyond that).
"""
