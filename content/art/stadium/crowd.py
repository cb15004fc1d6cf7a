import re

from drawing.palette import DYE
from drawing.place import Place
from places import PLACES


class Crowd(Place):
    """Draws the fans alone, in neutral light. The game gives their shirts the teams' colours."""
    COLUMNS, BOX = 12, (112, 132)

    def tone(self, colour, haze):
        return colour

    def sheet(self):
        w, h = self.BOX
        kinds = [('fan-%d' % i, i, self) for i in range(1, 11)]
        for name, place in PLACES.items():
            kinds += [('%s-%d' % (name, k + 1), 11 + k, self.guest(place)) for k in range(len(place.local))]
        o = []
        for name, i, drawer in kinds:
            for mood, up in (('calm', 0), ('cheer', 1)):
                for beat in (0, 1):
                    drawer.beat = beat
                    x, y = len(o) % self.COLUMNS * w, len(o) // self.COLUMNS * h
                    body = re.sub('^<g id="[^"]*"', '<g', drawer.fan(i, up))
                    o.append('<g id="%s-%s-%d" data-size="%d %d" data-pivot="%d %d" transform="translate(%d,%d)"><g transform="translate(%d,%d)" fill="%s">%s</g></g>\n' % (
                        name, mood, beat + 1, w, h, w / 2, h - 4, x, y, w / 2, h - 8, DYE, body))
        rows = -(-len(o) // self.COLUMNS)
        return '<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">\n%s</svg>\n' % (self.COLUMNS * w, rows * h, ''.join(o))

    def press(self):
        """Draws the photographer near the camera: calm and cheering."""
        w, h, foot = 156, 176, 70
        moments = (('calm-1', {}), ('calm-2', {'lens': 7}), ('cheer-1', {'rise': 7, 'flash': True}), ('cheer-2', {'rise': 4}))
        return '<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">\n%s</svg>\n' % (len(moments) * w, h, ''.join(
            '<g id="photographer-%s" data-size="%d %d" data-pivot="60 %d" transform="translate(%d,0)"><g transform="translate(60,%d)">%s</g></g>\n' % (
                name, w, h, h, i * w, h - foot, self.photographer(**pose)) for i, (name, pose) in enumerate(moments)))

    def guest(self, place):
        """Returns a crowd with the special fans of a stadium."""
        return type('Guest', (Crowd,), {'local': place.local})()
