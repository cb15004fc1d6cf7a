#!/usr/bin/env python3
"""Draws the clips of clips.json, with players from ../art/character.

animate.py                         draws clips.png, clips-2.png, clips-3.png and moves.gif
animate.py sheet FOLDER [CLIP...]  one picture for each clip: its frames on the grass, with earlier positions of the boots
animate.py gif FOLDER CLIP...      animated pictures, at the speed of a match
Needs the Debian packages librsvg2-bin and imagemagick.
"""
import json, math, os, shutil, subprocess, sys, tempfile
from concurrent.futures import ThreadPoolExecutor

sys.dont_write_bytecode = True
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, '..', 'art', p) for p in ('character', 'lettering')]
import assemble as puppet
import lettering

STAND = 236             # height of the hip above the grass where hip.y is 0
PACE = 1.4              # speed of a match, relative to real time


# ---------------------------------------------------------------- clips
class Track:
    """A curve through keys [time, value, easing]."""
    def __init__(self, keys, loop=False):
        self.keys = keys
        slope = [(b[1]-a[1]) / (b[0]-a[0]) for a, b in zip(keys, keys[1:])]
        self.tangent = [0.0] * len(keys)
        for i in range(len(keys)):
            if 0 < i < len(slope): a, b = slope[i-1], slope[i]
            elif loop and slope: a, b = slope[-1], slope[0]
            else: continue
            if a*b > 0: self.tangent[i] = 2*a*b / (a+b)         # level at turning points

    def __call__(self, t):
        k = self.keys
        if t <= k[0][0]: return k[0][1]
        if t >= k[-1][0]: return k[-1][1]
        i = next(i for i in range(len(k)-1) if t < k[i+1][0])
        a, b = k[i], k[i+1]
        width = b[0]-a[0]; u = (t-a[0]) / width; v = 1-u
        ease = a[2] if len(a) > 2 else 'smooth'
        if ease == 'smooth':
            return a[1]*v*v*(1+2*u) + b[1]*u*u*(1+2*v) + width*u*v*(v*self.tangent[i] - u*self.tangent[i+1])
        return a[1] + (b[1]-a[1]) * {'line': u, 'in': u*u, 'out': u*(2-u), 'hold': 0}[ease]


class Clip:
    def __init__(self, data):
        self.name, self.length, self.back = data['name'], data['length'], data.get('loop')
        self.layer, self.speed, self.events = data.get('layer', 'body'), data.get('speed', 0), data.get('events', [])
        self.shapes = data.get('hands', [])
        self.tracks = {n: Track(k, self.back == 0) for n, k in data['tracks'].items()}

    def pose(self, t):
        if self.back is not None and not 0 <= t <= self.length:
            t = self.back + (t-self.back) % (self.length-self.back)
        return {n: f(t) for n, f in self.tracks.items()}

    def hands(self, t):
        """Sprites of the near and the far hand; '' is a hanging hand."""
        if self.back is not None and t > self.length: t = self.back + (t-self.back) % (self.length-self.back)
        return next((h[1:] for h in reversed(self.shapes) if h[0] <= t), ['', ''])


def load(file=os.path.join(HERE, 'clips.json')):
    with open(file) as f:
        return {c['name']: Clip(c) for c in json.load(f)['clips']}


# ---------------------------------------------------------------- skeleton
def point(m, x, y): return m[0]*x + m[2]*y + m[4], m[1]*x + m[3]*y + m[5]


def bones(pose, wide=1, tall=1):
    """Returns the matrix of every bone. y points down, and is 0 on the grass."""
    at = {'hip': puppet.mul(puppet.move(pose.get('hip.x', 0)*tall, -(STAND + pose.get('hip.y', 0))*tall), puppet.turn(pose.get('hip', 0)))}
    for bone, parent, picture in puppet.BONES:
        x, y = puppet.MARKS['%s.to-%s' % (picture, bone.rstrip('LR') if bone[:-1] in ('elbow', 'knee', 'foot') else bone)]
        at[bone] = puppet.mul(puppet.mul(at[parent], puppet.move(x*wide, y*tall)), puppet.turn(pose.get(bone, 0)))
    return at


def reach(pose, wide=1, tall=1):
    """Returns how far a pose reaches to the left and right of its position."""
    at = bones(pose, wide, tall)
    spots = [(point(at['neck'], 0, -130)[0], 140)] + [(point(at['elbow'+s], 0, 90)[0], 40) for s in 'LR']
    spots += [(point(at['foot'+s], x, 40)[0], 12) for s in 'LR' for x in (-35, 90)]
    return min(x-r for x, r in spots), max(x+r for x, r in spots)


# ---------------------------------------------------------------- movements and objects that a match adds to clips
def arc(start, length, height):
    """Flight of a jump, which the physics adds in a match. Times in seconds, lengths in body units."""
    return lambda t: 4*height*(t-start)/length*(1-(t-start)/length) if start < t < start+length else 0


def passing(arms):
    """A ball that flies over the player from front to back, followed by the arms."""
    def add(t, pose):
        up = -30 + 360*t
        return {b: a - up*{'armL': 1, 'armR': 1.35}.get(b if b[-1] in arms else '', 0) for b, a in pose.items()}
    return add


ALWAYS = 99
SHOW = {
    'Jumping': dict(air=arc(.085, 1.0, 270)), 'Jumping_Far': dict(air=arc(.085, 1.0, 230)), 'Falling': dict(air=lambda t: 150),
    'Hop': dict(air=arc(.085, .5, 170)), 'Flipping': dict(air=arc(-.14, .84, 230)), 'Tackling': dict(air=arc(.11, .4, 90)), 'Tackling_Flop': dict(air=arc(.18, .38, 110)),
    'ChargingThrow': dict(ball=ALWAYS), 'ChargingThrow_Walking': dict(ball=ALWAYS), 'Throwing': dict(ball=.14, flight=(2500, 1000)),
    'QuickThrow': dict(ball=.14, flight=(2300, 500)), 'QuickThrow_Running': dict(ball=.14, flight=(2300, 500)), 'QuickThrow_Air': dict(ball=.14, flight=(2300, -200), air=lambda t: 150),
    'CancelThrow': dict(ball=ALWAYS), 'ChargingKick': dict(ball=ALWAYS), 'Kicking': dict(ball=.21, flight=(1500, 2100)), 'PreparingDropKick': dict(ball=ALWAYS),
    'CatchingBoth': dict(under='Idling', add=passing('LR')), 'CatchingLeft': dict(under='Running', add=passing('L')), 'CatchingRight': dict(under='Idling', add=passing('R')),
    'LeftArmRaised': dict(under='Running'), 'Carrying': dict(under='Running', ball=ALWAYS), 'Barging': dict(under='Running'),
    'Celebration/Spike': dict(ball=.66, flight=(700, -2400)), 'Celebration/Cradle': dict(ball=ALWAYS),
}
MOODS = {'Winning': 'Happy', 'Celebration': 'Happy', 'Losing': 'Sad', 'Tackling': 'Angry', 'GrappleTackling': 'Angry', 'GrapplePushing': 'Angry', 'Grappling': 'Angry', 'Barging': 'Angry',
         'BeingPushed': 'Shocked', 'Skid': 'Shocked', 'Ragdoll': 'Dead', 'StandingUp': 'Sad', 'Hop': 'Shocked', 'Jumping': 'Happy', 'Flipping': 'Happy'}
BOOT = puppet.PARTS['Low-Boot_Outline'][0]['d']


class Scene:
    """A clip as in a match, with height above the grass and ball."""
    def __init__(self, clips, name, who=None):
        self.clip, self.how = clips[name], SHOW.get(name, {})
        self.under = clips[self.how['under']] if 'under' in self.how else None
        self.speed = (self.under or self.clip).speed
        self.who = dict(who or puppet.ACE, ball='')
        self.who['mood'] = MOODS.get(name.split('/')[0].split('_')[0], self.who['mood'].replace('Dead', 'Normal'))
        self.wide, self.tall, self.big = (self.who.get(k, 1) for k in ('wide', 'tall', 'Scale'))

    def pose(self, t):
        pose = self.clip.pose(t)
        if 'add' in self.how: pose = self.how['add'](t, pose)
        if self.under: pose = dict(self.under.pose(t), **pose)
        return pose, self.how.get('air', lambda t: 0)(t)

    def reach(self, t): return [v*self.big for v in reach(self.pose(t)[0], self.wide, self.tall)]

    def hands(self, t):
        """Sprites of both hands. Clips on the layer "arms" replace those of the body."""
        r, l = self.clip.hands(t)
        if self.under:
            below = self.under.hands(t); r, l = ('armR' in self.clip.tracks and r or below[0]), ('armL' in self.clip.tracks and l or below[1])
        return ['_'+h if h else '' for h in (r, l)]

    def draw(self, t, x, ground, size, ghosts=True, flip=False):
        pose, air = self.pose(t); near, far = self.hands(t); s = size*self.big
        left, right = reach(pose, self.wide, self.tall)
        fade = max(.45, 1 - air/500)
        out = '<ellipse cx="%.1f" cy="%.1f" rx="%.1f" ry="%.1f" fill="#0f3a2c" opacity="%.2f"/>' % ((left+right)/2*s, ground+3, (right-left)*.42*s*fade, 20*s, .4*fade)
        for back in (.06, .04, .02) if ghosts else ():          # earlier positions of the boots; those of planted boots are covered
            if t < back and self.clip.back != 0: continue
            was, high = self.pose(t-back); at = bones(was, self.wide, self.tall)
            for foot in ('footL', 'footR'):
                m = puppet.mul(puppet.mul(puppet.mul(puppet.move(-self.speed*back*s, ground-high*s), puppet.scale(s, s)), at[foot]), puppet.scale(self.wide, self.tall))
                out += '<path transform="%s" d="%s" fill="#fff" fill-opacity=".12" stroke="#fff" stroke-width="5" opacity="%.2f"/>' % (puppet.matrix(m), BOOT, .62-back*8)

        def ball(t, hand):
            """Returns the position of a held ball, relative to the lower arm."""
            turn = self.pose(t)[0].get('handR', 0)
            m = puppet.mul(puppet.move(*puppet.MARKS['BodyParts-Normal-LowerArm%s.to-hand' % hand]), puppet.turn(turn))
            return *point(m, 6, 52), turn+12
        who, until = dict(self.who), self.how.get('ball', 0)
        if t < until: near = near or '_Hold'; who['ball'] = ('R', *ball(t, near))
        limbs = {n: v for n, v in pose.items() if n[:4] != 'hand'}
        out += puppet.player(who, dict(limbs, handR=near, handL=far), pose.get('hip.x', 0)*self.tall*s, ground, size, (STAND+pose.get('hip.y', 0))*self.tall + air)

        def loose(bx, by, turn):
            return '<g transform="%s">%s</g>' % (puppet.matrix(puppet.mul(puppet.mul(puppet.move(bx*s, ground+by*s), puppet.scale(s, s)), puppet.turn(turn))), puppet.BALL)
        if 'add' in self.how:                                   # a loose ball
            up = math.radians(360*t-30); out += loose(20+280*math.cos(up), -350-280*math.sin(up), 0)
        if 'flight' in self.how and until <= t < until+.12:
            vx, vy = self.how['flight']; p, high = self.pose(until); d = t-until
            bx, by = point(bones(p, self.wide, self.tall)['elbowR'], *ball(until, '_Hold')[:2])
            out += loose(bx+vx*d, by-high-vy*d, math.degrees(math.atan2(-vy, vx)))
        return '<g transform="matrix(%d 0 0 1 %.1f 0)">%s</g>' % (-1 if flip else 1, x, out)


# ---------------------------------------------------------------- sheets
SKY = ('<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#2a2e68"/><stop offset="1" stop-color="#7468ae"/></linearGradient>'
       '<linearGradient id="grass" x2="0" y2="1"><stop stop-color="#45a85b"/><stop offset="1" stop-color="#2f9a4c"/></linearGradient></defs>')


def write(svg, w, h, file):
    svg = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 %d %d">%s%s</svg>' % (w, h, SKY, svg)
    subprocess.run(['rsvg-convert', '--unlimited', '-w', str(w), '-o', file], input=svg.encode(), check=True)
    if shutil.which('convert') and file.endswith('.png'):       # 255 colours are plenty for flat shapes
        subprocess.run(['convert', file, '+dither', '-colors', '255', 'PNG8:' + file], check=True)


def strip(y, w, h, grass=34):
    return '<rect y="%d" width="%d" height="%d" fill="url(#sky)"/><rect y="%d" width="%d" height="%d" fill="url(#grass)"/><path d="M0 %dH%d" stroke="#1d2233" stroke-width="3" opacity=".35"/>' % (
        y, w, h, y+h-grass, w, grass, y+h-grass, w)


def frames(scene, count, x, w, ground, size, span=None, ghosts=True):
    """Frames side by side with equal gaps."""
    a, b = span or (0, scene.clip.length)
    loop = scene.clip.back == 0 and not span
    times = [a + (b-a)*i/(count if loop else count-1) for i in range(count)]
    ends = [[v*size for v in scene.reach(t)] for t in times]
    gap = (w - sum(r-l for l, r in ends)) / count
    out, at = '', x + gap/2
    for t, (l, r) in zip(times, ends):
        out += scene.draw(t, at-l, ground, size, ghosts); at += r-l+gap
    return out, gap


def sheet(clips, name, file, size=.27):
    """8 to 12 frames of one clip."""
    scene = Scene(clips, name); w = 1600
    high = max([scene.how.get('air', lambda t: 0)(scene.clip.length*i/20) + scene.pose(scene.clip.length*i/20)[0].get('hip.y', 0) for i in range(21)] + [0])
    h = int((730+high)*size) + 50
    count = next((n for n in range(12, 8, -1) if frames(scene, n, 0, w, 0, size, ghosts=False)[1] > 2), 8)
    svg = strip(0, w, h) + frames(scene, count, 0, w, h-26, size)[0]
    facts = '%s  %g s' % (name, scene.clip.length) + ''.join('  %s %g' % (e, t) for t, e in scene.clip.events)
    write(svg + lettering.text(facts.replace('_', ' '), 12, 24, 13, 'Small'), w, h, file)


# ---------------------------------------------------------------- overviews
P = puppet
IN_PLAY = [
    ('RUN', P.ACE, [('Running', 11)]),
    ('JUMP,FALL,LAND', P.CRANE, [('Jumping', 5, .04, .46), ('Falling', 2, .16, .32), ('Landing', 4, .03, .34)]),
    ('FLIP,HOP', P.SPARK, [('Flipping', 6, .08, .47), ('Hop', 5, .05, .55)]),
    ('BRAKE,TURN', P.FLASH, [('Skid', 6, .03, .5), ('ChangingDirection', 5, .03, .34)]),
    ('AIM,THROW', P.ACE, [('ChargingThrow', 4, .05, 1.1), ('Throwing', 7, .06, .46)]),
    ('CATCH', P.CRANE, [('CatchingBoth', 6, 0, .42), ('CatchingLeft', 4, 0, .3)]),
    ('PUNT', P.FLASH, [('ChargingKick', 3, .1, .7), ('Kicking', 8, .08, .56)]),
    ('DIVE', P.TANK, [('Tackling', 7, .02, .52)]),
]
CONTACT = [
    ('KICK-OFF', P.ACE, [('PreKickoff', 4, 0, .8), ('KickOffRunUp', 3, .05, .3), ('KickingOff', 5, 0, .5)]),
    ('PUSH', (P.TANK, P.CRANE), [('GrapplePushing', 5, 0, .56), ('BeingPushed', 5, 0, .448)]),
    ('WRAP UP', P.BEAR, [('GrappleTackling', 8, .03, .62)]),
    ('FLOP', P.BEAR, [('Tackling_Flop', 8, .05, .6)]),
    ('GET UP', P.SPARK, [('StandingUp', 5, 0, .44), ('StandingUp_Back', 6, 0, .5)]),
    ('FIDGET', P.ACE, [('Fidgeting', 3, .2, .85), ('Fidgeting_2', 3, .2, .84), ('Fidgeting_3', 5, .3, 2.1)]),
    ('WIN', P.FLASH, [('Winning', 6), ('Winning_2', 5, .3, 1.1)]),
    ('LOSE', P.CRANE, [('Losing', 5, .2, 1.95), ('Losing_2', 5, .4, 1.58)]),
]
PARTY = [
    ('GROOVE', P.FLASH, [('Celebration/Groove', 5, .2, 1.4)]), ('SPIKE', P.ACE, [('Celebration/Spike', 5, .2, 1.3)]),
    ('BOW', P.CRANE, [('Celebration/Bow', 5, .3, 2.1)]), ('FLEX', P.BEAR, [('Celebration/Flex', 5, .25, 2.5)]),
    ('WORM', P.SPARK, [('Celebration/Worm', 4, .3, 1.34)]), ('SOMER-,SAULT', P.FLASH, [('Celebration/Somersault', 5, .42, 1.02)]),
    ('GLIDE', P.TANK, [('Celebration/Glide', 5, 0, 1.25)]), ('CRADLE', P.ACE, [('Celebration/Cradle', 5, 0, 2.0)]),
    ('CHICKEN', P.CRANE, [('Celebration/Chicken', 5, 0, 1.26)]), ('AERO-,PLANE', P.SPARK, [('Celebration/Aeroplane', 5, 0, 1.4)]),
    ('ARCHER', P.FLASH, [('Celebration/Archer', 5, .3, 1.75)]), ('GUITAR', P.BEAR, [('Celebration/Guitar', 5, 0, 1.4)]),
    ('ROWER', P.ACE, [('Celebration/Rower', 4, .4, 1.6)]), ('NAP', P.TANK, [('Celebration/Nap', 3, .5, 1.5)]),
    ('ROBOT', P.CRANE, [('Celebration/Robot', 5, .2, 1.56)]), ('HEEL,CLICK', P.SPARK, [('Celebration/HeelClick', 5, .1, 1.33)]),
]


def row(clips, parts, who, x, y, w, h, size, caption):
    """Frames side by side, given as (clip, count, from, to). With two players, they face each other."""
    pair = who if isinstance(who, tuple) else None
    shots = []
    for n, (name, count, *span) in enumerate(parts):
        scene = Scene(clips, name, pair[n] if pair else who); a, b = span or (0, scene.clip.length)
        shots.append([(scene, a + (b-a)*i/(count if scene.clip.back == 0 and not span else max(1, count-1))) for i in range(count)])
    shots = list(zip(*shots)) if pair else [(s,) for part in shots for s in part]
    apart = 420
    ends = []
    for s in shots:
        l, r = s[0][0].reach(s[0][1])
        if pair: r = apart - s[1][0].reach(s[1][1])[0]
        ends.append((l*size, r*size))
    x += 96; w -= 96
    gap = (w - sum(r-l for l, r in ends)) / len(ends)
    if gap < -4: print(caption, 'needs %.0f more' % (-gap*len(ends)))
    out, at = '', x + gap/2
    for s, (l, r) in zip(shots, ends):
        if pair: out += s[1][0].draw(s[1][1], at-l+apart*size, y+h-24, size, flip=True)
        out += s[0][0].draw(s[0][1], at-l, y+h-24, size); at += r-l+gap
    return out + lettering.text(caption.replace(',', '\n'), x-84, y+36, 18, 'Sport', '#ffc531', outline=4)


def overview(clips, rows, file, columns=1, size=.215, h=182):
    w = 1600//columns; lines = -(-len(rows)//columns)
    svg = ''.join(strip(i*h, 1600, h, 30) for i in range(lines))
    svg += ''.join(row(clips, parts, who, i % columns*w, i//columns*h, w, h, size, caption) for i, (caption, who, parts) in enumerate(rows))
    write(svg, 1600, h*lines, file)


# ---------------------------------------------------------------- moving pictures
REEL = [
    (P.ACE, [('Running', 4.5)]),
    (P.FLASH, [('Idling', .6), ('Jumping', .5), ('Falling', .4), ('Landing', .38), ('Idling', .42), ('Winning', 2.2)]),
    (P.ACE, [('ChargingThrow', 1.5), ('Throwing', .66), ('Idling', .44), ('Celebration/Spike', 1.9)]),
    (P.TANK, [('Running', 1.0), ('Tackling', .7), ('StandingUp', .62), ('Fidgeting_2', 2.18)]),
    (P.BEAR, [('Celebration/Guitar', 1.6), ('Celebration/Flex', 2.9)]),
    (P.CRANE, [('Celebration/Groove', 4.5)]),
]


def blend(a, b, share):
    """Interpolates between two poses. Angles turn the shorter way."""
    out = {}
    for n in {**a, **b}:
        u, v = a.get(n, 0), b.get(n, 0)
        out[n] = u + ((v-u) if n.startswith('hip.') else (v-u+180) % 360 - 180)*share
    return out


class Medley(Scene):
    """Clips one after another, blended as by the state machine."""
    def __init__(self, clips, parts, who):
        self.scenes, self.clip, self.how, self.speed, self.under = [], None, {}, 0, None
        start = 0
        for name, length in parts: self.scenes.append((start, Scene(clips, name, who))); start += length
        self.length = start

    def at(self, t):
        i = max(i for i, (start, _) in enumerate(self.scenes) if start <= t)
        return i, t - self.scenes[i][0]

    def show(self, t, x, ground, size):
        i, t = self.at(t % self.length); scene = self.scenes[i][1]; past = self.scenes[i-1][1]
        if t < .1 and past is not scene:
            late = self.scenes[i][0] - self.scenes[i-1][0] if i else self.length - self.scenes[-1][0]
            a, high = past.pose(late+t); b, low = scene.pose(t); s = t/.1
            mixed = Scene.__new__(Scene); mixed.__dict__.update(scene.__dict__)
            mixed.pose = lambda _: (blend(a, b, s), high*(1-s) + low*s)
            scene = mixed
        return scene.draw(t, x, ground, size, ghosts=False)


def film(cells, file, columns=3, w=124, h=140, size=.148, fps=100/7):
    """Writes several Medleys as one animated picture."""
    length = max(m.length for m in cells); count = round(length/PACE*fps)
    rows = -(-len(cells)//columns)
    back = ''.join('<rect y="%d" width="%d" height="%d" fill="#4a4a8c"/><rect y="%d" width="%d" height="20" fill="#3fa456"/>' % (i*h, w*columns, h, i*h+h-20, w*columns) for i in range(rows))
    with tempfile.TemporaryDirectory() as d:
        shots, files = [], ['%s/%04d.png' % (d, n) for n in range(count)]
        for n in range(count):
            svg = back + ''.join(m.show(n/fps*PACE, i % columns*w + w*.46, i//columns*h + h-15, size) for i, m in enumerate(cells))
            shots.append('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 %d %d">%s</svg>' % (w*columns, h*rows, svg))

        def develop(svg, to): subprocess.run(['rsvg-convert', '--unlimited', '-w', str(w*columns), '-o', to], input=svg.encode(), check=True)
        with ThreadPoolExecutor() as pool: list(pool.map(develop, shots, files))
        subprocess.run(['convert', *files[::max(1, count//8)], '-append', '+dither', '-colors', '32', '-unique-colors', d+'/palette.gif'], check=True)
        subprocess.run(['convert', '-delay', '%.0f' % (100/fps), '-loop', '0', *files, '+dither', '-remap', d+'/palette.gif', '-layers', 'Optimize', file], check=True)


if __name__ == '__main__':
    clips, do = load(), sys.argv[1:]
    if do[:1] == ['sheet']:
        os.makedirs(do[1], exist_ok=True)
        for name in do[2:] or clips: sheet(clips, name, os.path.join(do[1], name.replace('/', '-') + '.png'))
    elif do[:1] == ['gif']:
        os.makedirs(do[1], exist_ok=True)
        for name in do[2:]: film([Medley(clips, [(name, max(clips[name].length, 1.4))], P.ACE)], os.path.join(do[1], name.replace('/', '-') + '.gif'), 1, 300, 300, .33)
    else:
        overview(clips, IN_PLAY, os.path.join(HERE, 'clips.png'))
        overview(clips, CONTACT, os.path.join(HERE, 'clips-2.png'))
        overview(clips, PARTY, os.path.join(HERE, 'clips-3.png'), 2)
        film([Medley(clips, parts, who) for who, parts in REEL], os.path.join(HERE, 'moves.gif'))
