"""All sounds, with one file for each subject. sounds.json keeps this order within each group."""
from families import bodies, throws, rockets, moves, happenings, crowd, players, stingers, menus, money, rewards, kicking, adverts, shop, packs, league, clubhouse, fair, tutorial, waiting
